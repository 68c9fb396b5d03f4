/** What the app shows and allows for a plan, and for the check-ins in its log. */

import { expect, test } from 'vitest'
import { PLAN_BUTTON, type PlanLogEntry } from '@/apis/records/plans'
import { POST_STATUS } from '@/apis/records/circle'
import { getEntryActions } from '@/features/plans/log/useLogActions'
import { isCheckInTime } from '@/features/plans/checkInHours'
import { getMemberSlots, getRowButtonText } from '@/features/plans/rules'
import type { ModerationAction } from '@/services/posts/moderation'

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

// In this list, every plan has a button that checks in, whatever the state of the plan is.
test.each([
  { state: PLAN_BUTTON.DUE, expected: '打卡' },
  { state: PLAN_BUTTON.DONE, expected: '已打卡' },
  { state: PLAN_BUTTON.AGAIN, expected: '再次打卡' },
  { state: PLAN_BUTTON.NONE, expected: '再次打卡' },
  { state: PLAN_BUTTON.JOIN, expected: '再次打卡' },
])("in the list of today's plans, the button with the state $state says $expected", ({ state, expected }) => {
  expect(getRowButtonText(state)).toBe(expected)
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

/** A check-in that was posted to the circle, as a moderator sees it. */
const MODERATED_ENTRY: PlanLogEntry = { id: 1, adminIdentity: true }

test.each<{ title: string; entry: Partial<PlanLogEntry>; expected: ModerationAction[] }>([
  {
    title: 'nothing to users who are not moderators',
    entry: { adminIdentity: false, picked: 0, postStatus: POST_STATUS.NORMAL },
    expected: [],
  },
  {
    title: 'only to hide the post, if it is about a personal plan',
    // Only these posts have a `goalId`.
    entry: { goalId: 3, picked: 0, postStatus: POST_STATUS.NORMAL },
    expected: ['shield'],
  },
  {
    title: 'to pin, feature and hide an ordinary post',
    // The server may send these codes as texts.
    entry: { picked: '0', postStatus: String(POST_STATUS.NORMAL) },
    expected: ['pin', 'feature', 'shield'],
  },
  {
    title: 'to unpin, unfeature and hide a pinned and featured post',
    entry: { picked: 1, postStatus: POST_STATUS.PINNED_IN_CIRCLE },
    expected: ['unpin', 'unfeature', 'shield'],
  },
  {
    title: 'nothing for a post that is already hidden',
    entry: { picked: 0, postStatus: POST_STATUS.HIDDEN },
    expected: [],
  },
])("the menu of a check-in in a plan's log offers $title", ({ entry, expected }) => {
  expect(getEntryActions({ ...MODERATED_ENTRY, ...entry })).toEqual(expected)
})
