/** What the mock server does when friends claim a course that a user gives away. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** Only for looking up users. Each API client has a database of its own, with the same users. */
const seedDatabase = new Database()
const getUserId = (user: SeedUserKey) => getSeedUser(seedDatabase, user).userId
const rejection = (message: string) => ({ msg: expect.stringContaining(message) })

// Users and courses of the seed data

/** `GIVER` has bought this course, and `RECIPIENT` has claimed it. */
const COURSE_ID = 2043
/** All gifts of this course are claimed. */
const FULLY_CLAIMED_COURSE_ID = 2044
const GIVER = 'main'
/** Users without a key are identified by their position in the seed data. */
const RECIPIENT = 13
/** Has bought the column that contains both courses. */
const COLUMN_OWNER = 6

const TEAM_COURSE_ID = 7102
/** With this order, `GIVER` has bought the column that contains the team course. */
const GIVER_ORDER_ID = 31_001
/** With this order, the user `customer` had bought the same column. The access has expired. */
const EXPIRED_ORDER_ID = 31_003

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
  const callApi = createApiClient(user)
  const response = callApi('givingLesson', { pkId: courseId, givingUserId: getUserId(giver) })
  await expect(response).rejects.toMatchObject(rejection(message))
})

test('the gift of a team course can not be claimed with the order of another user', async () => {
  const fields = { pkId: TEAM_COURSE_ID, orderId: GIVER_ORDER_ID, givingUserId: getUserId('teamLeader') }
  const response = createApiClient('learner')('teamGivingLesson', fields)
  await expect(response).rejects.toMatchObject(rejection('赠送链接无效'))
})

test("the gift of a team course expires with the giver's order", async () => {
  const fields = { pkId: TEAM_COURSE_ID, orderId: EXPIRED_ORDER_ID, givingUserId: getUserId('customer') }
  expect(await createApiClient('learner')('teamGivingLesson', fields)).toEqual({ isOverdue: true })
})

test('the gift of a team course shows who has claimed it', async () => {
  const callApi = createApiClient('learner')
  const gift = { orderId: GIVER_ORDER_ID, givingUserId: getUserId(GIVER) }
  expect(await callApi('teamGivingLesson', { pkId: TEAM_COURSE_ID, ...gift })).toEqual({ isOverdue: false })

  expect(await callApi('getTeamGivingCourseDetail', { courseId: TEAM_COURSE_ID, ...gift })).toMatchObject({
    // One of five friends has claimed the course.
    getNum: 1,
    getUnclaimed: 4,
    givingUsersPojoList: [{ nickName: getSeedUser(seedDatabase, 'learner').nickName }],
  })
})
