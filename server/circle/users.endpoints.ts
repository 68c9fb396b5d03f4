/** The endpoints for following users, for searching for them, and for muting them. */

import { FOLLOW_STATE, type CircleFollowUser } from '../../src/apis/records/circleUsers'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getModeration, requireModerator } from '../database/circle/conduct'
import { getPerson, getPeople, toCircleUser } from '../database/circle/people'
import { getIncomingFollows, getOutgoingFollows, isFollowing, setFollow } from './follows'
import { getProfileUserId } from './profileUser'

/**
 * Instead of a `FOLLOW_STATE`, this is sent for the current user's own row. The app shows no follow button for a state
 * that it doesn't know.
 */
const STATE_OF_OWN_ROW = -1

/** Returns how the current user is related to another one. */
function getFollowState(db: Database, viewerId: number, userId: number): number {
  if (userId === viewerId) return STATE_OF_OWN_ROW
  const viewerFollowsUser = isFollowing(db, viewerId, userId)
  const userFollowsViewer = isFollowing(db, userId, viewerId)
  if (viewerFollowsUser) return userFollowsViewer ? FOLLOW_STATE.MUTUAL : FOLLOW_STATE.FOLLOWING
  return userFollowsViewer ? FOLLOW_STATE.FOLLOWER : FOLLOW_STATE.NONE
}

/** The row of a user in a list. Each endpoint sends the follow state in a different one of the last three fields. */
const toFollowRow = (db: Database, followId: number, userId: number): Complete<CircleFollowUser> => ({
  id: followId,
  ...toCircleUser(getPerson(db, userId)),
  focusState: undefined,
  followState: undefined,
  type: undefined,
})

export default defineEndpoints({
  /** Follows a user, or stops following them. */
  focusAndCancelUser: ({ db, requireUser, fields }) => {
    const followerId = requireUser().userId
    const followedId = getPerson(db, fields.attentionUserId).userId
    if (followedId === followerId) throwRejection('不能关注自己')
    const shouldFollow = fields.type === '1'
    const { id } = setFollow(db, { followerId, followedId, shouldFollow })
    return { ...toFollowRow(db, id, followedId), type: getFollowState(db, followerId, followedId) }
  },

  /** Whom a user follows. Instead of a page number, the app sends the id of the last row that it has. */
  focusList: (call) => {
    const { db, requireUser, fields } = call
    const viewerId = requireUser().userId
    const { lastId, pageSize } = fields
    const allFollows = getOutgoingFollows(db, getProfileUserId(call))
    // The ids descend, so the next page starts with the first lower id, even if the last row was deleted since.
    const remainingFollows = lastId ? allFollows.filter(({ id }) => id < Number(lastId)) : allFollows
    const followsOnPage = paginate(remainingFollows, 1, pageSize)
    return {
      focusList: followsOnPage.map(({ id, followedId }) => ({
        ...toFollowRow(db, id, followedId),
        focusState: getFollowState(db, viewerId, followedId),
      })),
    }
  },

  /** The followers of a user. */
  followList: (call) => {
    const { db, requireUser, fields } = call
    const viewerId = requireUser().userId
    const follows = getIncomingFollows(db, getProfileUserId(call))
    const followsOnPage = paginate(follows, fields.pageNumber, fields.pageSize)
    return {
      followList: followsOnPage.map(({ id, followerId }) => ({
        ...toFollowRow(db, id, followerId),
        followState: getFollowState(db, viewerId, followerId),
      })),
    }
  },

  /**
   * Mutes a user in the circle. In spite of its name, this endpoint doesn't use the blacklist: `addHomeworkBlacklist`
   * does.
   */
  saveBlacklist: (call) => {
    const ownId = requireModerator(call).userId
    const { userId } = getPerson(call.db, call.fields.blacklistUserId)
    if (userId === ownId) throwRejection('不能禁言自己')
    getModeration(call.db).muted.add(userId)
  },

  /** In spite of its name, this endpoint searches for users by nickname. */
  getTelephoneMember: ({ db, fields }) => {
    const { nickname = '', currentPage, pageSize } = fields
    const query = nickname.trim().toLowerCase()
    const foundPeople = getPeople(db).filter(({ nickName }) => nickName.toLowerCase().includes(query))
    return paginate(foundPeople, currentPage, pageSize).map(({ userId, nickName, headImgUrl }) => ({
      userId,
      nickName,
      nickname: undefined, // Other servers send the name in this field.
      headImgUrl,
    }))
  },
})
