/**
 * The labels of the entries in the wallet. A label says what the user got a reward for, or has spent beans on. The
 * pages have different labels for some types of entries.
 */

import { WALLET_ENTRY_TYPE, type RewardEntry } from '@/apis/records/wallet'

type Labels = Partial<Record<number, string>>
type PageName = 'sales' | 'rewardDetail' | 'beansEarned' | 'beansSpent' | 'income'

const SALE_LABELS: Labels = {
  [WALLET_ENTRY_TYPE.COLUMN]: '专栏会员',
  [WALLET_ENTRY_TYPE.COURSE]: '单篇支付',
  [WALLET_ENTRY_TYPE.VIP]: '终身会员',
  [WALLET_ENTRY_TYPE.GOODS]: '商品支付',
  [WALLET_ENTRY_TYPE.TEAM]: '团队服务',
}
const EARNED_BEANS_LABELS: Labels = {
  ...SALE_LABELS,
  [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包',
  [WALLET_ENTRY_TYPE.CARRIED_OVER]: '结转积分',
  [WALLET_ENTRY_TYPE.MEDAL]: '勋章奖励',
}

/** An entry whose type is missing here has no label on that page. */
const LABELS_BY_PAGE: Record<PageName, Labels> = {
  sales: SALE_LABELS,
  rewardDetail: { ...SALE_LABELS, [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益' },
  beansEarned: EARNED_BEANS_LABELS,
  beansSpent: {
    ...SALE_LABELS,
    [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包',
    // Replaces "商品支付" (payment for goods), because beans only reduce the price of goods.
    [WALLET_ENTRY_TYPE.GOODS]: '商品抵扣',
  },
  income: {
    ...EARNED_BEANS_LABELS,
    [WALLET_ENTRY_TYPE.LESSON_TIP]: '互动感恩',
    [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益',
  },
}

/** Returns the label of a type of entries, or an empty string if it has none on this page. */
export function getEntryLabel(page: PageName, type: number | undefined): string {
  if (type === undefined) return ''
  return LABELS_BY_PAGE[page][type] ?? ''
}

/**
 * Returns the label of an entry on the income page, where every entry has one. A tip for a post in the circle is
 * labeled with the post's forum. As in earlier versions of the app, an entry of an unknown type is labeled as the sale
 * of a course.
 */
export function getIncomeEntryLabel({ type, forumName = '' }: RewardEntry): string {
  const isCircleTip = Number(type) === WALLET_ENTRY_TYPE.CIRCLE_TIP // The server may send the type as text.
  if (isCircleTip) return `${forumName}感恩`
  return getEntryLabel('income', type) || getEntryLabel('income', WALLET_ENTRY_TYPE.COURSE)
}
