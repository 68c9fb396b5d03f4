import type { ActivityKeys } from '@/apis/records/assistantCommissions'
import { push } from '@/navigation'

/** Opens the page with the user's students and commissions for one activity of a practical class. */
export const openActivityProfit = (
  activityId: number | undefined,
  { activityType, strategyId, typeId }: ActivityKeys,
) => push('pages/profile/activityProfitDetail/ActivityProfitDetail', { activityId, activityType, strategyId, typeId })
