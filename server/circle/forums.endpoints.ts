/** The endpoints for the forums of the learning circle (学习圈), the app's social network. */

import { defineEndpoints } from '../core/endpoints'
import { FORUM, forums } from '../database/circle/forums'
import { getFollowedForumIds, setForumFollowed } from './forumFollows'
import { getRequestedForum, toForumRow } from './forumRows'

export default defineEndpoints({
  /** All forums. */
  getLearningCircleForumList: () => forums.map(toForumRow),

  /** The forums for a new post. Users write homework under its lesson instead. */
  getLearningCircleForum: () => forums.filter(({ forumId }) => forumId !== FORUM.HOMEWORK).map(toForumRow),

  /** The forums that the user follows. */
  getAttentionMainPageForum: ({ db, requireUser }) => {
    const followedIds = getFollowedForumIds(db, requireUser().userId)
    return { forumList: forums.filter(({ forumId }) => followedIds.has(forumId)).map(toForumRow) }
  },

  /** Follows a forum, or stops following it. */
  attentionForum: (call) => {
    const { userId } = call.requireUser()
    const { forumId } = getRequestedForum(call)
    const shouldFollow = call.fields.isAttention === '1'
    setForumFollowed(call.db, userId, forumId, shouldFollow)
  },
})
