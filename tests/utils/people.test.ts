/*
 * Pins how phone and identity numbers are masked, formatted and checked. Some tables run two
 * functions on the same input, which shows where their results differ.
 */
import { describe, expect, it } from 'vitest'
import { checkCards, identityCardDesensitization, identityFormat, validateIdCard } from '@/utils/identity'
import { checkPhoneNumber, formatPhone, maskPhone, smartMaskPhone } from '@/utils/phone'

describe('phone numbers', () => {
  it.each([
    ['13812345678', '138****5678', '138 1234 5678'],
    ['01012345678', '01*******78', '010 1234-5678'],
    ['1234567', '12***67', '123-4567'],
    ['12345678', '12****78', '1234-5678'],
    ['123456789', '12*****89', '123456789'],
    ['', '', ''],
  ])('masks and groups %s', (phone, masked, grouped) => {
    expect([smartMaskPhone(phone), formatPhone(phone, 'format')]).toEqual([masked, grouped])
  })

  it('masks a number with signs only by its digits', () => {
    expect(smartMaskPhone('010-12345678')).toBe('010-12345678')
    expect(formatPhone('010-12345678')).toBe('01*******78')
    expect(formatPhone('010-12345678', 'raw')).toBe('01012345678')
  })

  it('keeps what is too short to hide', () =>
    expect([maskPhone('1234567'), maskPhone('12345', '#', 2, 0)]).toEqual(['1234567', '12###']))

  it.each([
    ['13812345678', true, ''],
    ['1381234567', false, '手机号码格式有误，请重新输入'],
    ['138123456789', false, '请输入正确的数字'],
    ['23812345678', false, '请输入正确的数字'],
  ])('checks %s', (phone, status, text) => expect(checkPhoneNumber(phone)).toEqual({ status, text }))
})

describe('identity numbers', () => {
  // The pattern refuses day 00 and numbers of 15 digits. A wrong check digit is noticed by the
  // full check alone: the weighted sum of the first number is 167, and 167 mod 11 = 2 stands for
  // X, so the same digits with 1 at the end fail.
  it.each([
    // number, pattern alone, full check
    ['11010519491231002X', true, true],
    ['11010519491231002x', true, true],
    ['440524188001010014', true, true],
    ['110105194912310021', true, false],
    ['110105194912000029', false, false],
    ['110105491231002', false, false],
  ])('checks %s', (id, pattern, full) => expect([checkCards(id), validateIdCard(id)]).toEqual([pattern, full]))

  it('reads sex and birth date', () => {
    // The 17th digit decides the sex: 2 is even, so 女, and the 1 in the next number is odd, so 男.
    expect(identityFormat('11010519491231002X')).toEqual({ sex: '女', birthDate: '1949-12-31' })
    expect(identityFormat('440524188001010014').sex).toBe('男')
  })

  // Of 18 characters, the first six and the last four stay. A number is accepted as well as a
  // string, and null becomes an empty string.
  it.each([
    ['11010519491231002X', '110105********002X'],
    [123456, '1*****'],
    ['H1234567', 'H1234567'],
    [null, ''],
  ])('masks %s', (id, masked) => expect(identityCardDesensitization(id)).toBe(masked))
})
