/** The Chinese names of what a user got a reward for, or spent beans on. They differ between the pages. */

import { WALLET_ENTRY_TYPE, type RewardEntry } from '@/apis/records/wallet'

type TypeNames = Partial<Record<number, string>>
type PageName = 'sales' | 'rewardDetail' | 'beansEarned' | 'beansSpent' | 'income'

const SALE_NAMES: TypeNames = {
  [WALLET_ENTRY_TYPE.COLUMN]: '专栏会员',
  [WALLET_ENTRY_TYPE.COURSE]: '单篇支付',
  [WALLET_ENTRY_TYPE.VIP]: '终身会员',
  [WALLET_ENTRY_TYPE.GOODS]: '商品支付',
  [WALLET_ENTRY_TYPE.TEAM]: '团队服务',
}
const EARNED_BEANS_NAMES: TypeNames = {
  ...SALE_NAMES,
  [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包',
  [WALLET_ENTRY_TYPE.CARRIED_OVER]: '结转积分',
  [WALLET_ENTRY_TYPE.MEDAL]: '勋章奖励',
}

/** Entries whose type has no name on a page are shown without one. */
const TYPE_NAMES_BY_PAGE: Record<PageName, TypeNames> = {
  sales: SALE_NAMES,
  rewardDetail: { ...SALE_NAMES, [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益' },
  beansEarned: EARNED_BEANS_NAMES,
  beansSpent: {
    ...SALE_NAMES,
    [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包',
    // Replaces "商品支付" (payment for goods), because beans only reduce the price of goods.
    [WALLET_ENTRY_TYPE.GOODS]: '商品抵扣',
  },
  income: {
    ...EARNED_BEANS_NAMES,
    [WALLET_ENTRY_TYPE.LESSON_TIP]: '互动感恩',
    [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益',
  },
}

/** Returns an empty string if the type has no name on this page. */
export function getTypeName(page: PageName, type: number | undefined): string {
  if (type === undefined) return ''
  return TYPE_NAMES_BY_PAGE[page][type] ?? ''
}

/**
 * On the income page, every entry has a name. A tip for a post in the circle is named after the post's forum. An entry
 * of an unknown type is called the sale of a course.
 */
export function getIncomeName({ type, forumName = '' }: RewardEntry): string {
  const typeCode = Number(type) // Also accepts a code that the server sends as text.
  if (typeCode === WALLET_ENTRY_TYPE.CIRCLE_TIP) return `${forumName}感恩`
  return getTypeName('income', type) || getTypeName('income', WALLET_ENTRY_TYPE.COURSE)
}
