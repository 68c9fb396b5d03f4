import { FOLLOW_STATE, type CircleFollowUser } from '../../src/apis/records/circleUsers'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getConduct, requireModerator } from '../database/circle/conduct'
import { getPerson, getPeople, toCircleUser } from '../database/circle/people'
import { findFollow, getFollowed, getFollowers, setFollow } from './follows'

/** Whom users follow, the search for users, and muting a user. */

const getRequestedUserId = ({ fields, requireUser }: Call) => Number(fields.searchUserId) || requireUser().userId

/** Sent for the current user's own row. The app shows no button for a state that it doesn't know. */
const OWN_ROW = -1

function getFollowState({ db, requireUser }: Call, userId: number): number {
  const ownId = requireUser().userId
  if (userId === ownId) return OWN_ROW
  const isFollowing = Boolean(findFollow(db, ownId, userId))
  const isFollower = Boolean(findFollow(db, userId, ownId))
  if (isFollowing) return isFollower ? FOLLOW_STATE.MUTUAL : FOLLOW_STATE.FOLLOWING
  return isFollower ? FOLLOW_STATE.FOLLOWER : FOLLOW_STATE.NONE
}

/** The row for a follow. Each endpoint sends the follow state in another field. */
const toFollowRow = (
  call: Call,
  followId: number,
  userId: number,
  stateField: 'focusState' | 'followState' | 'type',
): Complete<CircleFollowUser> => ({
  id: followId,
  ...toCircleUser(getPerson(call.db, userId)),
  focusState: undefined,
  followState: undefined,
  type: undefined,
  [stateField]: getFollowState(call, userId),
})

export default defineEndpoints({
  /** Follows a user, or stops following them. */
  focusAndCancelUser: (call) => {
    const { db, requireUser, fields } = call
    const { userId } = getPerson(db, fields.attentionUserId)
    if (userId === requireUser().userId) rejectRequest('不能关注自己')
    const isFollowing = fields.type === '1'
    const follow = setFollow(db, requireUser().userId, userId, isFollowing)
    return toFollowRow(call, follow.id, userId, 'type')
  },

  // Whom a user follows. Instead of a page number, the app sends the id of its last row.
  focusList: (call) => {
    const { lastId, pageSize } = call.fields
    const allFollows = getFollowed(call.db, getRequestedUserId(call))
    // The rows are sorted by descending id. So this also works if the last row has been deleted since.
    const remainingFollows = lastId ? allFollows.filter(({ id }) => id < Number(lastId)) : allFollows
    const rows = paginate(remainingFollows, 1, pageSize)
    return { focusList: rows.map(({ id, followedId }) => toFollowRow(call, id, followedId, 'focusState')) }
  },

  /** The followers of a user. */
  followList: (call) => {
    const { pageNumber, pageSize } = call.fields
    const followers = getFollowers(call.db, getRequestedUserId(call))
    const rows = paginate(followers, pageNumber, pageSize)
    return { followList: rows.map(({ id, userId }) => toFollowRow(call, id, userId, 'followState')) }
  },

  // The server's name is misleading: the user is muted in the circle. `addHomeworkBlacklist` bans users from writing
  // anywhere.
  saveBlacklist: (call) => {
    const ownId = requireModerator(call).userId
    const { userId } = getPerson(call.db, call.fields.blacklistUserId)
    if (userId === ownId) rejectRequest('不能禁言自己')
    getConduct(call.db).muted.add(userId)
  },

  // The server's name is misleading: this is the search for users by nickname.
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
