/** What the mock server does when friends claim a course that a user gives away. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** Only for looking up users. Each API client has a database of its own, with the same users. */
const seedDatabase = new Database()
const getUserId = (user: SeedUserKey) => getSeedUser(seedDatabase, user).userId
const rejectionContaining = (text: string) => ({ msg: expect.stringContaining(text) })

// Users of the seed data. Those without a key are identified by their position there.

const GIVER = 'main'

/** Has claimed the course with `COURSE_ID`. */
const RECIPIENT = 13

/** Has bought the column that contains the courses below. */
const COLUMN_OWNER = 6

const COURSE_ID = 2043

/** All gifts of this course are claimed. */
const FULLY_CLAIMED_COURSE_ID = 2044

interface RejectedClaim {
  title: string
  user: SeedUserKey
  courseId?: number
  giver?: SeedUserKey
  message: string
}

test.each<RejectedClaim>([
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
])('$title cannot claim a course', async ({ user, courseId = COURSE_ID, giver = GIVER, message }) => {
  const callApi = createApiClient(user)
  const response = callApi('givingLesson', { pkId: courseId, givingUserId: getUserId(giver) })
  await expect(response).rejects.toMatchObject(rejectionContaining(message))
})

// Gifts of team courses: the link contains the order with which the giver has bought the column.

const TEAM_COURSE_ID = 7102

/** The order of `GIVER` for the column of this course. */
const GIVER_ORDER_ID = 31_001

test('the gift of a team course cannot be claimed with the order of another user', async () => {
  const OTHER_USER = 'teamLeader'
  const fields = { pkId: TEAM_COURSE_ID, orderId: GIVER_ORDER_ID, givingUserId: getUserId(OTHER_USER) }
  const response = createApiClient('learner')('teamGivingLesson', fields)
  await expect(response).rejects.toMatchObject(rejectionContaining('赠送链接无效'))
})

test('the gift of a team course cannot be claimed after its column was withdrawn', async () => {
  const WITHDRAWN_COURSE_ID = 7301
  const OWNER = 4
  const OWNER_ORDER_ID = 31_005
  const fields = { pkId: WITHDRAWN_COURSE_ID, orderId: OWNER_ORDER_ID, givingUserId: getUserId(OWNER) }
  const response = createApiClient('learner')('teamGivingLesson', fields)
  await expect(response).rejects.toMatchObject(rejectionContaining('课程已下架'))
})

test("the gift of a team course expires with the giver's order", async () => {
  const EXPIRED_ORDER_ID = 31_003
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
