/*
 * Describes the free upgrade as an entry for the shared list of hand-ins. `prepare` grants the
 * four columns that make it free, `send` goes through the agreement, and `count` reads the
 * membership as 0 or 1.
 */
import { seeded } from '../../server/core/members.ts'
import { gain } from '../../server/world/membership/ownership.ts'
import { handIns } from '../support/handInList.ts'
import { anyButton, sees, tap } from '../support/onScreen.ts'

const BUYER = 2
const UPGRADE = '免费升级vip会员'
const OPENING_MS = 1500
const READING_MS = 8000

export default handIns([
  {
    what: 'a free upgrade to the membership',
    address: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    member: BUYER,
    prepare(world) {
      for (const id of [11, 12, 13, 14]) gain(world, seeded(world, BUYER).userId, 'columns', id)
    },
    fill: (on) => sees(on, UPGRADE),
    async send(on) {
      // It is read once an attempt, and stays open over a login.
      const accept = anyButton(on, /我已阅读并同意/)
      if (!(await accept.isVisible())) await tap(on, UPGRADE)
      // The agreement may not open again if it was accepted earlier in the attempt. A timeout
      // therefore becomes `false` instead of an error.
      const opened = accept.waitFor({ timeout: OPENING_MS }).then(
        () => true,
        () => false,
      )
      if (await opened) await accept.click({ timeout: READING_MS })
    },
    call: 'buyFreeVip',
    count: (world) => Number(seeded(world, BUYER).vip),
    typed: null,
  },
])
