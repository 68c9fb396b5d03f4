import { defineTable, type Database } from '../core/database'
import { standingOf } from '../database/account/standing'

/**
 * The WeChat ids of the users who have applied to share the video channel, by user id. A user becomes a sharer by accepting the
 * invitation in WeChat.
 */
export const invitedSharers = defineTable(() => new Map<number, string>())

/** For tests: the user accepts the invitation. */
export function acceptSharerInvitation(db: Database, userId: number) {
  const wasInvited = invitedSharers(db).delete(userId)
  if (!wasInvited) throw new Error(`User ${userId} wasn't invited to share the video channel.`)
  standingOf(db, userId).roles.add('videoSharer')
}
