/** The endpoints for the friends for whom users fill in health self-checks. */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { getFriends, type Friend } from '../database/selfCheck/friends'
import { getRequestedFriend, parseBirthday, requireSex } from './fields'
import { requireStudent } from './students'

export default defineEndpoints({
  getUserFriendList: ({ db, fields, requireUser }) => {
    // Every string includes the empty string, so a request without a search text finds all of the
    // user's friends.
    const { friendKey: searchText = '', currentPage, pageSize } = fields
    const { userId } = requireUser()
    const ownFriends = getFriends(db).filter((friend) => friend.userId === userId)
    const foundFriends = ownFriends.filter(
      ({ friendName, friendTelephone }) => friendName.includes(searchText) || friendTelephone.includes(searchText),
    )
    return paginate(foundFriends, currentPage, pageSize).map(({ id, friendName, friendTelephone, sex, birthday }) => ({
      id,
      friendName,
      friendTelephone,
      sex,
      birthday: sendAsMilliseconds(birthday),
    }))
  },

  /** Changes the friend with the id `friendId`, or adds a new friend if this is 0 or missing. */
  addOrUpdateMemberFriend: (call) => {
    const { db, fields } = call
    const { userId } = requireStudent(call)
    // An id that isn't among the user's friends is rejected here, so it can't fall through to
    // adding a new friend.
    const existingFriend = getRequestedFriend(call)
    if (!fields.friendName) return throwRejection('姓名不能为空')
    if (!/^\d{7,15}$/.test(fields.friendTelephone)) return throwRejection('手机号格式有误')
    // Sex and birthday are validated while this object is built. If either is rejected, the table
    // hasn't been touched yet. Both are required here, although a stored friend may lack a
    // birthday.
    const friend: Friend = {
      id: existingFriend?.id ?? db.createId(),
      userId,
      friendName: fields.friendName,
      friendTelephone: fields.friendTelephone,
      sex: requireSex(call),
      birthday: parseBirthday(call),
    }
    // Overwrites the row in place, so it keeps its position and id in the table.
    if (existingFriend) Object.assign(existingFriend, friend)
    else getFriends(db).push(friend)
    return { friendId: friend.id }
  },
})
