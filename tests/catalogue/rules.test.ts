/*
 * Checks small pure functions of the catalogue without a page or a server: texts for lengths and
 * counts, the badge of a menu link, and what a poster sells. The poster cases follow one query
 * from parsing to the offer and the order fields.
 */
import { expect, test } from 'vitest'
import { formatCourseDuration } from '@/features/catalogue/packages/packageCourses'
import { getLinkBadge } from '@/features/home/menuLinks'
import { getPosterOffer, parsePosterQuery, toOrderFields } from '@/pages/profile/columnPurchase/poster'
import { incrementCount } from '@/utils/numbers'

test('a length keeps its parts as they were written', () => {
  // `map` also passes the index and the array, so neither function tested this way may react to
  // further arguments.
  expect(['00:05:30', '01:02:03', '', undefined].map(formatCourseDuration)).toEqual([
    '05分30秒',
    '01时02分03秒',
    '0分0秒',
    '0分0秒',
  ])
})

test('a shown count rises unless it is in ten thousands', () => {
  // The text '12' comes back as the number 13, while '1.0万' stays as it is, because adding one
  // would not show.
  expect([9999, '12', '1.0万'].map(incrementCount)).toEqual([10_000, 13, '1.0万'])
})

test.each([
  [4, { haveGoal: false }, true],
  [4, { haveGoal: true, goalCount: 3 }, 3],
  [4, { haveGoal: true, goalCount: 0 }, 0],
  [5, { haveGoal: false }, 0],
])('the badge of link %i with %o', (id, haveUserGoal, badge) => {
  // `toBe` tells `true`, for a missing goal, from the number 0, for a goal with a count of 0.
  expect(getLinkBadge({ id, name: '' }, { haveUserGoal })).toBe(badge)
})

test.each([
  ['1', 'VIP', 102, '/pages/home/curriculum/Curriculum?columnId=21'],
  ['2', 'COLUMN', 21, '/pages/home/curriculum/Curriculum?columnId=21'],
  ['3', 'COLUMN', 21, '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102'],
  ['4', 'TEAM', 21, '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=21'],
])('a poster of type %s', (type, buyType, sourceId, learningPage) => {
  const poster = parsePosterQuery({ type, columnId: '21', teacherId: '102', recommendId: '0' })
  expect(getPosterOffer(poster)).toMatchObject({ learningPage })
  expect(toOrderFields(poster, '9.90')).toMatchObject({ buyType, sourceId, promoteId: 0, price: '9.90' })
  expect(toOrderFields(poster, '9.90')).not.toHaveProperty('teamRecommendId')
})

test('a poster of an unknown type sells nothing', () => {
  expect([getPosterOffer(parsePosterQuery({})), getPosterOffer(parsePosterQuery({ type: '7' }))]).toEqual([
    undefined,
    undefined,
  ])
})
