import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { findUser } from '../core/users'
import { getConduct } from '../database/circle/conduct'

/** Users on the blacklist can't write homework, posts or comments. */

export default defineEndpoints({
  addHomeworkBlacklist: ({ db, fields, requireUser }) => {
    const blockedUserId = Number(fields.blackUserId)
    if (!findUser(db, blockedUserId)) rejectRequest('用户不存在')
    if (blockedUserId === requireUser().userId) rejectRequest('不能拉黑自己')
    getConduct(db).blacklist.set(blockedUserId, fields.reason ?? '')
  },

  writeHomeworkBlacklistCheck: ({ db, requireUser }) => getConduct(db).blacklist.has(requireUser().userId),
})
