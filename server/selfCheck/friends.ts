import { NOT_GIVEN } from '../world/selfCheck/forms'
import { FEMALE, MALE } from '../world/selfCheck/items'
import { refuse, type Call } from '../core/family'
import { members } from '../core/members'
import { slice } from '../core/world'

/** Somebody for whom a member fills the check. */
interface Friend {
  id: number
  userId: number
  friendName: string
  friendTelephone: string
  sex: number
  birthday?: number
}

const born = (year: number, month: number, day: number) => new Date(year, month - 1, day).getTime()

export const friends = slice((world): Friend[] => {
  const [{ userId }, second] = members(world).all
  return [
    { id: 601, userId, friendName: '王秀兰', friendTelephone: '13900002001', sex: FEMALE, birthday: born(1962, 4, 18) },
    { id: 602, userId, friendName: '陆建国', friendTelephone: '13900002002', sex: MALE, birthday: born(1987, 9, 2) },
    { id: 603, userId, friendName: '小周', friendTelephone: '13900002003', sex: NOT_GIVEN },
    { id: 604, userId: second.userId, friendName: '陈晨', friendTelephone: '13900002004', sex: MALE },
  ]
})

/** The friend that the call names, if it names one. It has to be the caller's. */
export function friendOf({ world, fields, me }: Call): Friend | undefined {
  if (!Number(fields.friendId)) return undefined
  const found = friends(world).find(({ id, userId }) => id === Number(fields.friendId) && userId === me().userId)
  return found ?? refuse(1, '好友不存在')
}
