import { claimsOn } from '../../server/database/catalogue/gifts.ts'
import { FAMILY_CLASS, hasClaimed } from '../../server/catalogue/packages.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { submissionList } from '../support/submissionList.ts'
import { sees, tap } from '../support/onScreen.ts'

const FRIEND = 3

export default submissionList([
  {
    what: 'a place of a gift',
    address: (db) => `/pages/home/receive/Receive?courseId=2043&promoteId=${getSeedUser(db, 0).userId}`,
    user: FRIEND,
    fill: (on) => sees(on, '立即抢读'),
    send: (on) => tap(on, '立即抢读'),
    call: '/givingLesson',
    count: (db) => claimsOn(db, getSeedUser(db, 0).userId, 2043).length,
    typed: null,
  },
  {
    what: 'a free package',
    address: '/pages/home/healthPackage/HealthPackage',
    user: FRIEND,
    fill: (on) => sees(on, '免费领取'),
    send: (on) => tap(on, '免费领取'),
    call: 'collectGiftPackage',
    count: (db) => Number(hasClaimed(db, getSeedUser(db, FRIEND).userId, FAMILY_CLASS)),
    typed: null,
  },
])
