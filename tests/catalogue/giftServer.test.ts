import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** What the mock server does when friends claim a course that a user gives away. */

const db = new Database()
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
const rejection = (message: string) => ({ msg: expect.stringContaining(message) })

/** `GIVER` has bought this course, and `RECIPIENT` has claimed it. */
const COURSE_ID = 2043
/** All gifts of this course are claimed. */
const FULLY_CLAIMED_COURSE_ID = 2044
const GIVER = 'main'
/** Users without a key are identified by their position in the seed data. */
const RECIPIENT = 13
/** Has bought the column that contains both courses. */
const COLUMN_OWNER = 6

test.each<{ title: string; user: SeedUserKey; courseId?: number; giver?: SeedUserKey; message: string }>([
  { title: 'the giver', user: GIVER, message: '不能领取自己赠送的课程' },
  { title: 'a friend who has claimed the course before', user: RECIPIENT, message: '每人限领一份' },
  { title: 'a friend who has bought the course', user: COLUMN_OWNER, message: '您已拥有该课程' },
  {
    title: 'a friend who comes too late',
    user: 'learner',
    courseId: FULLY_CLAIMED_COURSE_ID,
    message: '赠送名额已被抢光',
  },
  {
    title: 'a friend of somebody who has not bought the course',
    user: 'learner',
    giver: 'customer',
    message: '购买课程后才能赠送',
  },
  {
    title: 'a friend of somebody who has the course as a gift',
    user: 'learner',
    giver: RECIPIENT,
    message: '购买课程后才能赠送',
  },
])('$title can not claim a course', async ({ user, courseId = COURSE_ID, giver = GIVER, message }) => {
  const claim = createApiClient(user)('givingLesson', { pkId: courseId, givingUserId: getUserId(giver) })
  await expect(claim).rejects.toMatchObject(rejection(message))
})

test('the gift of a team course is valid while the order of the giver runs', async () => {
  const TEAM_COURSE_ID = 7102
  const GIVER_ORDER_ID = 31_001
  const EXPIRED_ORDER = { orderId: 31_003, givingUserId: getUserId('customer') }
  const callApi = createApiClient('learner')
  const claim = (fields: { orderId: number; givingUserId: number }) =>
    callApi('teamGivingLesson', { pkId: TEAM_COURSE_ID, ...fields })
  const gift = { orderId: GIVER_ORDER_ID, givingUserId: getUserId(GIVER) }

  const claimWithOrderOfAnotherUser = claim({ ...gift, givingUserId: getUserId('teamLeader') })
  await expect(claimWithOrderOfAnotherUser).rejects.toMatchObject(rejection('赠送链接无效'))
  expect(await claim(EXPIRED_ORDER)).toEqual({ isOverdue: true })
  expect(await claim(gift)).toEqual({ isOverdue: false })
  expect(await callApi('getTeamGivingCourseDetail', { courseId: TEAM_COURSE_ID, ...gift })).toMatchObject({
    getNum: 1,
    getUnclaimed: 4,
    givingUsersPojoList: [{ nickName: getSeedUser(db, 'learner').nickName }],
  })
})
