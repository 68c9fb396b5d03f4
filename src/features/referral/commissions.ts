import type { ActivityKeys } from '@/apis/records/referral'
import { push } from '@/navigation'

export const openActivityProfit = (
  activityId: number | undefined,
  { activityType, strategyId, typeId }: ActivityKeys,
) => push('pages/profile/activityProfitDetail/ActivityProfitDetail', { activityId, activityType, strategyId, typeId })
