import {
  CLASS_KIND,
  INVITE_KIND,
  type InviteActivityContent,
  type InviteActivityType,
} from '../../apis/records/tickets'
import { queryOf, routeText } from '../../navigation/route'

/** The page that an invitation leads to. The stand-in draws its own code from the same rule, hence the plain imports. */
export function invitationPath(
  { strategyId, activityType }: Pick<InviteActivityType, 'strategyId' | 'activityType'>,
  { type, activityId }: Pick<InviteActivityContent, 'type' | 'activityId'>,
  promoteId: number | string,
): string {
  const to = (path: string, subject: object) =>
    routeText({ path, query: queryOf({ ...subject, strategyId, promoteId }) })
  if (type !== INVITE_KIND.RUN) return to('pages/profile/offlineCombatClass/OfflineCombatClass', { paymentType: type })
  return activityType === CLASS_KIND.OFFLINE
    ? to('pages/profile/offlineOpen/OfflineOpen', { activityId })
    : to('pages/practicalUser/zarvicClass/ZarvicClass', { activiteId: activityId })
}
