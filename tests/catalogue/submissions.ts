import { getClaims } from '../../server/database/catalogue/gifts.ts'
import { FAMILY_CLASS, hasClaimedPackage } from '../../server/catalogue/giftPackages.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { submissionList } from '../support/submissionList.ts'
import { expectText, tap } from '../support/pageActions.ts'

const FRIEND = 3

export default submissionList([
  {
    title: 'a place of a gift',
    path: (db) => `/pages/home/receive/Receive?courseId=2043&promoteId=${getSeedUser(db, 'main').userId}`,
    user: FRIEND,
    fillForm: (on) => expectText(on, '立即抢读'),
    submit: (on) => tap(on, '立即抢读'),
    endpoint: '/givingLesson',
    countReceived: (db) => getClaims(db, getSeedUser(db, 'main').userId, 2043).length,
    hasNoInput: true,
  },
  {
    title: 'a free package',
    path: '/pages/home/healthPackage/HealthPackage',
    user: FRIEND,
    fillForm: (on) => expectText(on, '免费领取'),
    submit: (on) => tap(on, '免费领取'),
    endpoint: 'collectGiftPackage',
    countReceived: (db) => Number(hasClaimedPackage(db, getSeedUser(db, FRIEND).userId, FAMILY_CLASS)),
    hasNoInput: true,
  },
])
