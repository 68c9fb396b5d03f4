/** How the wallet's lists show an entry. */

import { expect, test } from 'vitest'
import { WALLET_ENTRY_TYPE } from '@/apis/records/wallet'
import { getIncomeEntryLabel, getEntryLabel } from '@/features/wallet/entryTypes'
import { parseRewardEntry } from '@/features/wallet/rewardEntry'
import { getPaidAmounts } from '@/pages/profile/buyLog/purchases'

/**
 * The first table uses it to reach the fallback name.
 */
const UNKNOWN_TYPE = 11 // One more than the highest `WALLET_ENTRY_TYPE`.

// The forum name is a prefix for tips only: 树洞 and 感恩 become 树洞感恩. The other two names ignore it.
test.each([
  { type: UNKNOWN_TYPE, name: '单篇支付' },
  { type: WALLET_ENTRY_TYPE.CIRCLE_TIP, name: '树洞感恩' },
  { type: WALLET_ENTRY_TYPE.VIDEO_CHANNEL, name: '视频号收益' },
])('on the income page, an entry of type $type is called $name', ({ type, name }) =>
  expect(getIncomeEntryLabel({ type, forumName: '树洞' })).toBe(name),
)

// These pages have no fallback name, so a type that does not belong there gets an empty string.
// `as const` keeps `page` a literal type instead of `string`.
test.each([
  { page: 'sales', type: WALLET_ENTRY_TYPE.VIDEO_CHANNEL, name: '' },
  { page: 'beansSpent', type: WALLET_ENTRY_TYPE.CARRIED_OVER, name: '' },
  { page: 'beansSpent', type: WALLET_ENTRY_TYPE.GOODS, name: '商品抵扣' },
] as const)('on the page $page, an entry of type $type is called "$name"', ({ page, type, name }) =>
  expect(getEntryLabel(page, type)).toBe(name),
)

// A zero is left out if the other amount was paid. If both are zero, `¥ 0` remains, so that the
// row is not blank.
test.each([
  { integral: '30', price: '9.9', amounts: { beans: '30', yuan: '¥ 9.9' } },
  { integral: '30', price: '0', amounts: { beans: '30' } },
  { integral: '0', price: '0', amounts: { yuan: '¥ 0' } },
])('a purchase for $integral beans and $price yuan shows $amounts', ({ integral, price, amounts }) =>
  expect(getPaidAmounts({ integral, price })).toEqual(amounts),
)

// The last three are valid JSON, so catching the errors of `JSON.parse` is not enough.
test.each([undefined, '{', 'null', '[]', '3'])(
  'the page of a reward ignores unusable data in its address: %s',
  (json) => expect(parseRewardEntry(json)).toBeUndefined(),
)
