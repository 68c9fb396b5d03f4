import { defineTable } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import { users } from '../core/users'
import { UNKNOWN_SEX } from '../database/selfCheck/forms'
import { FEMALE, MALE } from '../database/selfCheck/items'

/** Somebody for whom a user fills in the check. Friends aren't users. */
interface Friend {
  id: number
  /** The user who has added the friend. */
  userId: number
  friendName: string
  friendTelephone: string
  sex: number
  birthday?: number
}

const toTime = (year: number, month: number, day: number) => new Date(year, month - 1, day).getTime()

export const friends = defineTable((db): Friend[] => {
  const [{ userId }, secondUser] = users(db).all
  return [
    {
      id: 601,
      userId,
      friendName: '王秀兰',
      friendTelephone: '13900002001',
      sex: FEMALE,
      birthday: toTime(1962, 4, 18),
    },
    { id: 602, userId, friendName: '陆建国', friendTelephone: '13900002002', sex: MALE, birthday: toTime(1987, 9, 2) },
    { id: 603, userId, friendName: '小周', friendTelephone: '13900002003', sex: UNKNOWN_SEX },
    { id: 604, userId: secondUser.userId, friendName: '陈晨', friendTelephone: '13900002004', sex: MALE },
  ]
})

/** The friend whom the request is about, if it is about one. Rejects the friends of other users. */
export function getFriend({ db, fields, requireUser }: Call): Friend | undefined {
  const friendId = Number(fields.friendId)
  if (!friendId) return undefined
  const friend = friends(db).find(({ id, userId }) => id === friendId && userId === requireUser().userId)
  return friend ?? rejectRequest('好友不存在')
}
