/** The endpoints with which moderators ban users from writing homework, posts and comments. */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { findUser } from '../core/users'
import { getModeration, requireModerator } from '../database/circle/conduct'

export default defineEndpoints({
  /** Bans a user from writing. */
  addHomeworkBlacklist: (call) => {
    const { db, fields } = call
    const moderator = requireModerator(call)
    const blockedUserId = Number(fields.blackUserId)
    if (!findUser(db, blockedUserId)) throwRejection('用户不存在')
    if (blockedUserId === moderator.userId) throwRejection('不能拉黑自己')
    getModeration(db).blacklist.set(blockedUserId, fields.reason ?? '')
  },

  /** Whether the current user is banned. */
  writeHomeworkBlacklistCheck: ({ db, requireUser }) => getModeration(db).blacklist.has(requireUser().userId),
})
