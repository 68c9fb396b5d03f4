import { SELF_CHECK_SEX } from '../../src/apis/records/selfCheck'
import { defineTable } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import { getSeedUser } from '../core/users'

/** Somebody for whom a user fills in self-checks (questionnaires about health). Friends needn't have an account. */
interface Friend {
  id: number
  /** The user who has added the friend. */
  userId: number
  friendName: string
  friendTelephone: string
  sex: number
  /** Missing if the user hasn't entered it. */
  birthday?: number
}

const toBirthday = (date: string) => new Date(`${date}T00:00:00`).getTime()

export const getFriends = defineTable((db): Friend[] => {
  const { userId } = getSeedUser(db, 'main')
  return [
    {
      id: 601,
      userId,
      friendName: '王秀兰',
      friendTelephone: '13900002001',
      sex: SELF_CHECK_SEX.FEMALE,
      birthday: toBirthday('1962-04-18'),
    },
    {
      id: 602,
      userId,
      friendName: '陆建国',
      friendTelephone: '13900002002',
      sex: SELF_CHECK_SEX.MALE,
      birthday: toBirthday('1987-09-02'),
    },
    { id: 603, userId, friendName: '小周', friendTelephone: '13900002003', sex: SELF_CHECK_SEX.UNKNOWN },
    {
      id: 604,
      userId: getSeedUser(db, 'teamLeader').userId,
      friendName: '陈晨',
      friendTelephone: '13900002004',
      sex: SELF_CHECK_SEX.MALE,
    },
  ]
})

/**
 * Returns the friend whose id the app has sent. If the app has sent no id, the request is about the user, and the
 * result is `undefined`. Rejects the request if the user has no friend with this id.
 */
export function getFriend({ db, fields, requireUser }: Call): Friend | undefined {
  const friendId = Number(fields.friendId)
  if (!friendId) return undefined
  const friend = getFriends(db).find(({ id, userId }) => id === friendId && userId === requireUser().userId)
  return friend ?? rejectRequest('好友不存在')
}
