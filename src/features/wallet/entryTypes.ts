import { ENTRY_TYPE, type RewardEntry } from '@/apis/records/wallet'

const {
  COLUMN,
  COURSE,
  VIP,
  PACKAGE,
  GOODS,
  CARRIED_OVER: CARRIED,
  TEAM,
  MEDAL,
  LESSON_TIP,
  CIRCLE_TIP,
  VIDEO_CHANNEL,
} = ENTRY_TYPE

type TypeNames = Partial<Record<number, string>>

const SOLD: TypeNames = {
  [COLUMN]: '专栏会员',
  [COURSE]: '单篇支付',
  [VIP]: '终身会员',
  [GOODS]: '商品支付',
  [TEAM]: '团队服务',
}
const BEANS_EARNED: TypeNames = { ...SOLD, [PACKAGE]: '健康礼包', [CARRIED]: '结转积分', [MEDAL]: '勋章奖励' }

/** The names that each page shows for the types of its entries. Types without a name are shown without one. */
const NAMES_BY_PAGE = {
  sales: SOLD,
  entry: { ...SOLD, [VIDEO_CHANNEL]: '视频号收益' },
  beansEarned: BEANS_EARNED,
  beansSpent: { ...SOLD, [PACKAGE]: '健康礼包', [GOODS]: '商品抵扣' },
  income: { ...BEANS_EARNED, [LESSON_TIP]: '互动感恩', [VIDEO_CHANNEL]: '视频号收益' },
} satisfies Record<string, TypeNames>

export function getTypeName(page: keyof typeof NAMES_BY_PAGE, type: number | undefined): string {
  const names: TypeNames = NAMES_BY_PAGE[page]
  return names[Number(type)] ?? ''
}

/** On the income page every entry has a name: tips are named after their forum, and unknown types are called courses. */
export function getIncomeName({ type, forumName = '' }: RewardEntry): string {
  if (Number(type) === CIRCLE_TIP) return `${forumName}感恩`
  return getTypeName('income', type) || getTypeName('income', COURSE)
}
