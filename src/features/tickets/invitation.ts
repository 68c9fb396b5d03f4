import {
  ACTIVITY_TYPE,
  INVITATION_TYPE,
  type InviteActivityContent,
  type InviteActivityType,
} from '../../apis/records/tickets'
import { buildLink } from '../../navigation/route'

/** The route to which the QR code of an invitation leads. The mock server uses this as well, and can't resolve "@/". */
export function buildInvitationRoute(
  { strategyId, activityType }: Pick<InviteActivityType, 'strategyId' | 'activityType'>,
  { type, activityId }: Pick<InviteActivityContent, 'type' | 'activityId'>,
  promoteId: number | string,
): string {
  const toPath = (path: string, query: object) => buildLink(path, { ...query, strategyId, promoteId })

  if (type !== INVITATION_TYPE.ACTIVITY) {
    return toPath('pages/profile/offlineCombatClass/OfflineCombatClass', { paymentType: type })
  }
  if (activityType === ACTIVITY_TYPE.OFFLINE) return toPath('pages/profile/offlineOpen/OfflineOpen', { activityId })
  return toPath('pages/practicalUser/zarvicClass/ZarvicClass', { activiteId: activityId })
}
