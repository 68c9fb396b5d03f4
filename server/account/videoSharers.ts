/**
 * Users can apply to share the platform's video channel in WeChat. WeChat then invites them, and they become sharers
 * when they accept the invitation there.
 */

import { defineTable, type Database } from '../core/database'
import { addRole } from '../database/account/roles'

/** The WeChat ids of the users who have been invited, by user id. */
export const getInvitedSharers = defineTable(() => new Map<number, string>())

/** Makes an invited user a sharer, as if they had accepted the invitation in WeChat. For tests. */
export function acceptSharerInvitation(db: Database, userId: number) {
  const wasInvited = getInvitedSharers(db).delete(userId)
  if (!wasInvited) throw new Error(`User ${userId} wasn't invited to share the video channel.`)
  addRole(db, userId, 'videoSharer')
}
