/** Tests the list from which users select the calling code of their phone number. */

import { expect, test } from 'vitest'
import { groupCallingCodes } from '@/pages/profile/chooseArea/groupCallingCodes'

/**
 * The calling code is the same for all countries, because the test compares only names and
 * categories.
 */
const createCode = (countryName: string, category: string) => ({ countryName, category, countryCode: '1' })

test('the common calling codes come first, then the categories in the order of the server', () => {
  // 中 is in both lists and must appear in both groups. 智 follows 美 but joins the existing group Z,
  // which stays before M.
  const groups = groupCallingCodes({
    codeList: [createCode('中', 'Z'), createCode('美', 'M'), createCode('智', 'Z')],
    cyCodeList: [createCode('中', 'Z')],
  })
  const groupsWithNames = groups.map(({ title, codes }) => [title, codes.map(({ countryName }) => countryName)])
  expect(groupsWithNames).toEqual([
    ['常用', ['中']],
    ['Z', ['中', '智']],
    ['M', ['美']],
  ])
})
