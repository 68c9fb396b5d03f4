/*
 * Describes two things that a member can send from the catalogue: the claim of a gift and the
 * claim of a free package. Each entry names the page, the steps on it and the call, and `count`
 * reads from the world how many claims exist.
 */
import { claimsOn } from '../../server/world/catalogue/gifts.ts'
import { FAMILY_CLASS, hasClaimed } from '../../server/catalogue/packages.ts'
import { seeded } from '../../server/core/members.ts'
import { handIns } from '../support/handInList.ts'
import { sees, tap } from '../support/onScreen.ts'

const FRIEND = 3

export default handIns([
  {
    what: 'a place of a gift',
    address: (world) => `/pages/home/receive/Receive?courseId=2043&promoteId=${seeded(world, 0).userId}`,
    member: FRIEND,
    fill: (on) => sees(on, '立即抢读'),
    send: (on) => tap(on, '立即抢读'),
    call: '/givingLesson',
    // Counts the claims of all friends on this gift, not just those of `FRIEND`.
    count: (world) => claimsOn(world, seeded(world, 0).userId, 2043).length,
    typed: null,
  },
  {
    what: 'a free package',
    address: '/pages/home/healthPackage/HealthPackage',
    member: FRIEND,
    fill: (on) => sees(on, '免费领取'),
    send: (on) => tap(on, '免费领取'),
    call: 'collectGiftPackage',
    // A package is either claimed or not, so the count is 0 or 1.
    count: (world) => Number(hasClaimed(world, seeded(world, FRIEND).userId, FAMILY_CLASS)),
    typed: null,
  },
])
