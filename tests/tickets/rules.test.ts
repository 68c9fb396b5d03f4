/*
 * Checks rules of practical classes by calling functions directly, without a page: the age limits
 * for a child, the path of an invitation, and what the sign-up form reads from its link.
 */
import { expect, test } from 'vitest'
import { getAgeError } from '@/features/tickets/identity'
import { buildInvitationRoute } from '@/features/tickets/invitation'
import { parseSignUpQuery } from '@/pages/profile/offlineSignUp/payTypes'

// A birthday on 31 December shows that the calendar years count: 2030 - 2018 = 12 is allowed, but
// 2030 - 2017 = 13 isn't, although that child is still 12.
test.each([
  [2018, { startAge: 6, endAge: 12 }, ''],
  [2017, { startAge: 6, endAge: 12 }, '孩子年龄为6-12岁'],
  [2025, { startAge: 6, endAge: 12 }, '孩子年龄为6-12岁'],
  [2022, { startAge: 8 }, ''],
  [2021, { endAge: 8 }, '孩子年龄为8岁'],
  [2000, {}, ''],
])('in 2030 a child of %i under %o', (born, bounds, tip) => {
  expect(getAgeError(`330106${born}12310000`, bounds, new Date(2030, 0, 2).getTime())).toBe(tip)
})

// Content 2 ignores the activity id. For content 3, the activity type selects the page.
test.each([
  [2, 1, '/pages/profile/offlineCombatClass/OfflineCombatClass?paymentType=2&strategyId=5&promoteId=7'],
  [3, 1, '/pages/profile/offlineOpen/OfflineOpen?activityId=9&strategyId=5&promoteId=7'],
  [3, 2, '/pages/practicalUser/zarvicClass/ZarvicClass?activiteId=9&strategyId=5&promoteId=7'],
])('the invitation to content %i of type %i', (type, activityType, path) => {
  expect(buildInvitationRoute({ strategyId: 5, activityType }, { type, activityId: 9 }, 7)).toBe(path)
})

// The numbering flips: `onLine` 2 becomes activity type 1, and 1 becomes 2.
test.each([
  ['1011', '', ['订金', 11, 1, 0, true]],
  ['1013', '', ['尾款', 12, 2, 0, true]],
  ['1014', '2', ['价格', 7, 2, 1, false]],
  ['1016', '1', ['复训', 8, 3, 2, false]],
])('pay type %s, online "%s"', (payType, onLine, expected) => {
  const { label, queryType, orderType, orderActivityType, isPresale, promoteId } = parseSignUpQuery({
    payType,
    onLine,
    promoteId: 'undefined',
  })
  expect([label, queryType, orderType, orderActivityType, isPresale, promoteId]).toEqual([...expected, 0])
})
