import { INVITATION_TYPE, type InvitationTarget, type InvitableClass } from '../../apis/records/ticketInvitations'
import { ACTIVITY_TYPE } from '../../apis/records/tickets'
import { buildLink } from '../../navigation/route'

/**
 * Returns the route to which the QR code of an invitation leads: the introduction of a class. `promoteId` is the id of
 * the assistant who invites the user. The mock server uses this function as well. It can't resolve "@/", so this file
 * has relative imports.
 */
export function buildInvitationRoute(
  { strategyId, activityType }: Pick<InvitableClass, 'strategyId' | 'activityType'>,
  { type, activityId }: Pick<InvitationTarget, 'type' | 'activityId'>,
  promoteId: number | string,
): string {
  const buildRoute = (path: string, query: object) => buildLink(path, { ...query, strategyId, promoteId })

  if (type !== INVITATION_TYPE.ACTIVITY) {
    return buildRoute('pages/profile/offlineCombatClass/OfflineCombatClass', { paymentType: type })
  }
  if (activityType === ACTIVITY_TYPE.OFFLINE) return buildRoute('pages/profile/offlineOpen/OfflineOpen', { activityId })
  return buildRoute('pages/practicalUser/zarvicClass/ZarvicClass', { activiteId: activityId })
}
