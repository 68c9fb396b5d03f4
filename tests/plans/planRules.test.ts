/** When a plan accepts check-ins, and what the app shows on its button and in its slots for members. */

import { expect, test } from 'vitest'
import { PLAN_BUTTON } from '@/apis/records/plans'
import { isCheckInTime } from '@/features/plans/checkInHours'
import { getMemberSlots, getRowButtonText } from '@/features/plans/rules'

test.each([
  { signTime: '8,20', hour: 7, expected: false },
  { signTime: '8,20', hour: 8, expected: true },
  { signTime: '8,20', hour: 19, expected: true },
  { signTime: '8,20', hour: 20, expected: false },
  { signTime: '0,24', hour: 23, expected: true },
  { signTime: '', hour: 3, expected: true },
])('a plan with the hours "$signTime" accepts check-ins at $hour:00: $expected', ({ signTime, hour, expected }) => {
  expect(isCheckInTime(signTime, hour)).toBe(expected)
})

// The list of today's plans has a button for every plan. If a plan has a state that belongs on other pages, its button
// says 再次打卡 (check in again).
test.each([
  { state: 'DUE', expected: '打卡' },
  { state: 'DONE', expected: '已打卡' },
  { state: 'AGAIN', expected: '再次打卡' },
  { state: 'NONE', expected: '再次打卡' },
  { state: 'JOIN', expected: '再次打卡' },
] as const)("in the list of today's plans, the button with the state $state says $expected", ({ state, expected }) => {
  expect(getRowButtonText(PLAN_BUTTON[state])).toBe(expected)
})

// The last of the five slots is always free, so that members can invite others there.
test.each([
  { memberCount: 0, shownCount: 0 },
  { memberCount: 3, shownCount: 3 },
  { memberCount: 7, shownCount: 4 },
])('of $memberCount members, $shownCount are shown in the five slots', ({ memberCount, shownCount }) => {
  const slots = getMemberSlots(Array.from({ length: memberCount }, () => ({ nickname: '安安' })))
  expect(slots).toHaveLength(5)
  expect(slots.filter(Boolean)).toHaveLength(shownCount)
})
