import { ENTRY, type RewardEntry } from '@/apis/records/wallet'

const { COLUMN, COURSE, VIP, PACKAGE, GOODS, CARRIED, TEAM, MEDAL, LESSON_TIP, CIRCLE_TIP, VIDEO_CHANNEL } = ENTRY

type Names = Partial<Record<number, string>>

const SOLD: Names = {
  [COLUMN]: '专栏会员',
  [COURSE]: '单篇支付',
  [VIP]: '终身会员',
  [GOODS]: '商品支付',
  [TEAM]: '团队服务',
}
const BEANS_EARNED: Names = { ...SOLD, [PACKAGE]: '健康礼包', [CARRIED]: '结转积分', [MEDAL]: '勋章奖励' }

/** Each list knows some of the types, and says nothing for the others. */
const NAMES = {
  sales: SOLD,
  entry: { ...SOLD, [VIDEO_CHANNEL]: '视频号收益' },
  beansEarned: BEANS_EARNED,
  beansSpent: { ...SOLD, [PACKAGE]: '健康礼包', [GOODS]: '商品抵扣' },
  income: { ...BEANS_EARNED, [LESSON_TIP]: '互动感恩', [VIDEO_CHANNEL]: '视频号收益' },
} satisfies Record<string, Names>

export function typeName(list: keyof typeof NAMES, type: number | undefined): string {
  const names: Names = NAMES[list]
  return names[Number(type)] ?? ''
}

/** The income page has a name for everything. */
export const incomeName = ({ type, forumName = '' }: RewardEntry) =>
  Number(type) === CIRCLE_TIP ? `${forumName}感恩` : typeName('income', type) || typeName('income', COURSE)
