/*
 * Checks how a text field cleans and shortens what is typed while the caret stays in place, and
 * how a text is prepared for the server. Each case writes text and caret as one string with a "|",
 * which the test splits before the call and joins again afterwards.
 */
import { expect, test } from 'vitest'
import {
  cleanAndTruncate,
  cleanAnyPhone as cleanInternationalPhone,
  cleanName,
  cleanPhone as cleanMainlandPhone,
  keepDigits,
  toServerText,
  type Cleaner,
} from '@/components/form/text'

interface CleaningCase {
  behavior: string
  /** In `input` and `expected`, the caret is a "|". */
  input: string
  /**
   * Counted in UTF-16 units. In the emoji case, "好好😀" has 2 + 2 = 4 units, so a limit of 3 removes
   * the whole emoji and leaves 2.
   */
  max: number
  clean?: Cleaner
  expected: string
}
test.each<CleaningCase>([
  {
    behavior: 'cleans before truncating',
    input: '138 0000-1000 9|',
    max: 11,
    clean: keepDigits,
    expected: '13800001000|',
  },
  {
    behavior: 'drops the new character, and not the last one, if the input was already full',
    input: '一二新|三四',
    max: 4,
    expected: '一二|三四',
  },
  { behavior: 'keeps the position of the caret', input: '12a|34', max: 9, clean: keepDigits, expected: '12|34' },
  { behavior: 'does not split an emoji', input: '好好😀|', max: 3, expected: '好好|' },
  {
    behavior: 'removes the country code of a mainland number',
    input: '+86 138 0000 1000|',
    max: 15,
    clean: cleanInternationalPhone,
    expected: '13800001000|',
  },
  {
    // The text before the caret is also cleaned separately, to find the new position of the caret.
    behavior: 'keeps an 86 in the middle of a number, even if it directly follows the caret',
    input: '13|861234567',
    max: 11,
    clean: cleanMainlandPhone,
    expected: '13|861234567',
  },
  {
    behavior: 'keeps an 86 at the start if the rest is not a mainland number',
    input: '861 234 5678|',
    max: 15,
    clean: cleanInternationalPhone,
    expected: '8612345678|',
  },
  { behavior: 'removes emoji from a name', input: '❤️🥰👨‍👩‍👧|', max: 5, clean: cleanName, expected: '|' },
])('a text field $behavior', ({ input, max, clean, expected }) => {
  // The index of the marker equals the caret position in the text without the marker, because
  // nothing is removed before it: "12a|34" gives "12a34" and 3.
  const { text, caret } = cleanAndTruncate(input.replace('|', ''), input.indexOf('|'), max, clean)
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(expected)
})

test('`toServerText` trims a text, and turns each line break into CR LF', () => {
  // The trailing line break is trimmed and not converted, and the existing CR LF doesn't get a
  // second CR.
  expect(toServerText(' 一\n二\r\n三\n')).toBe('一\r\n二\r\n三')
})
