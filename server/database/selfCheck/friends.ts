/** The friends for whom users fill in health self-checks. Friends needn't have an account. */

import { SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable } from '../../core/database'
import { getSeedUser } from '../../core/users'
import { toBirthday } from './birthdays'

/** `friendName` and `friendTelephone` are the app's names for these fields. */
export interface Friend {
  id: number
  /** The user who has added the friend. */
  userId: number
  friendName: string
  friendTelephone: string
  sex: CodeOf<typeof SELF_CHECK_SEX>
  /** Midnight in the phone's time zone. Missing for some friends of the seed data, but required for new ones. */
  birthday?: number
}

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
