/** Claims of free courses, which `tests/submissions` sends while something goes wrong. */

import { getClaims } from '../../server/database/catalogue/gifts.ts'
import { hasClaimedPackage } from '../../server/catalogue/giftPackages.ts'
import { FAMILY_CLASS_ID } from '../../server/database/lessons/seeds/giftPackages.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { expectText, tap } from '../support/pageActions.ts'

/** This user has neither the course nor the package. */
const FRIEND = 'learner'
const GIFTED_COURSE_ID = 2043
/**
 * The link and the count of claims both use this id, so they must refer to the same giver.
 */
const getGiverId = (db: Database) => getSeedUser(db, 'main').userId

export default defineSubmissions([
  {
    title: 'the claim of a course that a friend gives away',
    // The path is a function because the giver's id has to be looked up in the database.
    path: (db) => `/pages/home/receive/Receive?courseId=${GIFTED_COURSE_ID}&promoteId=${getGiverId(db)}`,
    user: FRIEND,
    // There is nothing to fill in, so this only waits until the button has appeared.
    fillForm: (page) => expectText(page, '立即抢读'),
    submit: (page) => tap(page, '立即抢读'),
    endpoint: '/givingLesson',
    // Counts the claims of this one course from this one giver, so other gifts don't matter.
    countSubmissions: (db) => getClaims(db, getGiverId(db), GIFTED_COURSE_ID).length,
    hasNoInput: true,
  },
  {
    title: 'the claim of a gift package',
    path: '/pages/home/healthPackage/HealthPackage',
    user: FRIEND,
    fillForm: (page) => expectText(page, '免费领取'),
    submit: (page) => tap(page, '免费领取'),
    endpoint: 'collectGiftPackage',
    // The server only tells whether the user has the package, so the count is 0 before the claim
    // and 1 after it.
    countSubmissions: (db) => Number(hasClaimedPackage(db, getSeedUser(db, FRIEND).userId, FAMILY_CLASS_ID)),
    hasNoInput: true,
  },
])
