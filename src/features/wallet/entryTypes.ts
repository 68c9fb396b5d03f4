import { WALLET_ENTRY_TYPE, type RewardEntry } from '@/apis/records/wallet'

type TypeNames = Partial<Record<number, string>>

const SALES: TypeNames = {
  [WALLET_ENTRY_TYPE.COLUMN]: '专栏会员',
  [WALLET_ENTRY_TYPE.COURSE]: '单篇支付',
  [WALLET_ENTRY_TYPE.VIP]: '终身会员',
  [WALLET_ENTRY_TYPE.GOODS]: '商品支付',
  [WALLET_ENTRY_TYPE.TEAM]: '团队服务',
}
const BEANS_EARNED: TypeNames = {
  ...SALES,
  [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包',
  [WALLET_ENTRY_TYPE.CARRIED_OVER]: '结转积分',
  [WALLET_ENTRY_TYPE.MEDAL]: '勋章奖励',
}

/** The names of the types differ between the pages. Entries whose type has no name on a page are shown without one. */
const TYPE_NAMES_BY_PAGE = {
  sales: SALES,
  rewardDetail: { ...SALES, [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益' },
  beansEarned: BEANS_EARNED,
  beansSpent: { ...SALES, [WALLET_ENTRY_TYPE.PACKAGE]: '健康礼包', [WALLET_ENTRY_TYPE.GOODS]: '商品抵扣' },
  income: {
    ...BEANS_EARNED,
    [WALLET_ENTRY_TYPE.LESSON_TIP]: '互动感恩',
    [WALLET_ENTRY_TYPE.VIDEO_CHANNEL]: '视频号收益',
  },
} satisfies Record<string, TypeNames>

/** Returns an empty string if the type has no name on this page. */
export function getTypeName(page: keyof typeof TYPE_NAMES_BY_PAGE, type: number | undefined): string {
  const names: TypeNames = TYPE_NAMES_BY_PAGE[page]
  return names[Number(type)] ?? ''
}

/**
 * On the income page every entry has a name: tips are named after their forum, and entries of unknown types are called
 * courses.
 */
export function getIncomeName({ type, forumName = '' }: RewardEntry): string {
  if (Number(type) === WALLET_ENTRY_TYPE.CIRCLE_TIP) return `${forumName}感恩`
  return getTypeName('income', type) || getTypeName('income', WALLET_ENTRY_TYPE.COURSE)
}
