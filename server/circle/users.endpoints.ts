/** Lists of followed users and followers, the search for users, and muting a user. */

import { FOLLOW_STATE, type CircleFollowUser } from '../../src/apis/records/circleUsers'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getModeration, requireModerator } from '../database/circle/conduct'
import { getPerson, getPeople, toCircleUser } from '../database/circle/people'
import { getFollowsByFollowed, getFollowsByFollower, isFollowing, setFollow } from './follows'
import { getProfileUserId } from './profileUser'

/**
 * Instead of a `FOLLOW_STATE`, this is sent for the current user's own row. The app shows no follow button for a state
 * that it doesn't know.
 */
const STATE_OF_OWN_ROW = -1

function getFollowState({ db, requireUser }: Call, userId: number): number {
  const ownId = requireUser().userId
  if (userId === ownId) return STATE_OF_OWN_ROW
  const isFollowed = isFollowing(db, ownId, userId)
  const isFollower = isFollowing(db, userId, ownId)
  if (isFollowed) return isFollower ? FOLLOW_STATE.MUTUAL : FOLLOW_STATE.FOLLOWING
  return isFollower ? FOLLOW_STATE.FOLLOWER : FOLLOW_STATE.NONE
}

interface FollowRowOptions {
  followId: number
  /** The user whom the row shows: the follower or the followed user, depending on the list. */
  userId: number
  /** The field in which the endpoint sends the follow state. */
  stateField: 'focusState' | 'followState' | 'type'
}

function toFollowRow(call: Call, { followId, userId, stateField }: FollowRowOptions): Complete<CircleFollowUser> {
  // `Complete` requires all three fields, but each endpoint sends only one of them.
  const emptyStateFields = { focusState: undefined, followState: undefined, type: undefined }
  return {
    id: followId,
    ...toCircleUser(getPerson(call.db, userId)),
    ...emptyStateFields,
    [stateField]: getFollowState(call, userId),
  }
}

export default defineEndpoints({
  /** Follows a user, or stops following them. */
  focusAndCancelUser: (call) => {
    const { db, requireUser, fields } = call
    const ownId = requireUser().userId
    const { userId } = getPerson(db, fields.attentionUserId)
    if (userId === ownId) rejectRequest('不能关注自己')
    const shouldFollow = fields.type === '1'
    const follow = setFollow(db, ownId, userId, shouldFollow)
    return toFollowRow(call, { followId: follow.id, userId, stateField: 'type' })
  },

  /** Whom a user follows. Instead of a page number, the app sends the id of the last row that it has. */
  focusList: (call) => {
    const { lastId, pageSize } = call.fields
    const allFollows = getFollowsByFollower(call.db, getProfileUserId(call))
    // The ids descend, so the next page starts with the first lower id, even if the last row was deleted since.
    const remainingFollows = lastId ? allFollows.filter(({ id }) => id < Number(lastId)) : allFollows
    const rows = paginate(remainingFollows, 1, pageSize)
    return {
      focusList: rows.map(({ id, followedId }) =>
        toFollowRow(call, { followId: id, userId: followedId, stateField: 'focusState' }),
      ),
    }
  },

  /** The followers of a user. */
  followList: (call) => {
    const { pageNumber, pageSize } = call.fields
    const follows = getFollowsByFollowed(call.db, getProfileUserId(call))
    const rows = paginate(follows, pageNumber, pageSize)
    return {
      followList: rows.map(({ id, followerId }) =>
        toFollowRow(call, { followId: id, userId: followerId, stateField: 'followState' }),
      ),
    }
  },

  /**
   * In spite of its name, this endpoint only mutes a user in the circle. The blacklist, which bans users from writing
   * anywhere, is filled by `addHomeworkBlacklist`.
   */
  saveBlacklist: (call) => {
    const ownId = requireModerator(call).userId
    const { userId } = getPerson(call.db, call.fields.blacklistUserId)
    if (userId === ownId) rejectRequest('不能禁言自己')
    getModeration(call.db).muted.add(userId)
  },

  /** In spite of its name, this endpoint searches for users by nickname. */
  getTelephoneMember: ({ db, fields: { nickname = '', currentPage, pageSize } }) => {
    const query = nickname.trim().toLowerCase()
    const foundPeople = getPeople(db).filter(({ nickName }) => nickName.toLowerCase().includes(query))
    return paginate(foundPeople, currentPage, pageSize).map(({ userId, nickName, headImgUrl }) => ({
      userId,
      nickName,
      nickname: undefined,
      headImgUrl,
    }))
  },
})
