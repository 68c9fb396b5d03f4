/*
 * Checks the functions that validate, read and mask identity numbers. The two validators differ in
 * strictness, so a number can pass `isValidIdNumber` and still fail `validateIdCard`.
 */
import { expect, test } from 'vitest'
import { isValidIdNumber, maskIdCard, parseIdCard, validateIdCard } from '@/utils/identity'

/**
 * `X` is the check character here, and stands for the value 10.
 */
const VALID_ID = '11010519491231002X'

/** `isValidIdNumber` only checks the digits, and `validateIdCard` also the character at the end. */
test.each([
  { case: 'a valid number', id: VALID_ID, hasValidDigits: true, isValid: true },
  { case: 'a small x at the end', id: VALID_ID.toLowerCase(), hasValidDigits: true, isValid: true },
  { case: 'a birth in the 19th century', id: '440524188001010014', hasValidDigits: true, isValid: true },
  { case: 'a wrong check character', id: '110105194912310021', hasValidDigits: true, isValid: false },
  { case: 'the day 00', id: '110105194912000029', hasValidDigits: false, isValid: false },
  { case: 'an old number with 15 digits', id: '110105491231002', hasValidDigits: false, isValid: false },
])(
  'isValidIdNumber returns $hasValidDigits for $case, and validateIdCard returns $isValid',
  ({ id, hasValidDigits, isValid }) => {
    expect(isValidIdNumber(id)).toBe(hasValidDigits)
    expect(validateIdCard(id)).toBe(isValid)
  },
)

test('parseIdCard reads the sex and the date of birth from an identity number', () => {
  // The date is in digits 7 to 14, and digit 17 tells the sex: the even 2 means female, and the
  // odd 1 in the next number means male.
  expect(parseIdCard(VALID_ID)).toEqual({ sex: '女', birthDate: '1949-12-31' })
  expect(parseIdCard('440524188001010014').sex).toBe('男')
})

// A full number keeps its first 6 and last 4 characters, with 8 stars between them. The short
// number keeps only its first digit, and one that starts with a letter isn't masked.
test.each([
  [VALID_ID, '110105********002X'],
  [123456, '1*****'],
  ['H1234567', 'H1234567'],
  [null, ''],
])('the identity number "%s" is masked as "%s"', (id, maskedId) => {
  expect(maskIdCard(id)).toBe(maskedId)
})
