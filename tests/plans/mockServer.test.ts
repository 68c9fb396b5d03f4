/** The rules by which the mock server accepts, counts and shows check-ins to plans and goals. */

import { describe, expect, test } from 'vitest'
import {
  ALREADY_JOINED_ERROR,
  CALENDAR_MARKS,
  CIRCLE_POSTING,
  LIKE_TYPE,
  PLAN_BUTTON,
  PLAN_SCHEDULE,
} from '@/apis/records/plans'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { HOUR } from '../../server/core/time'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { FORUM } from '../../server/database/circle/forums'
import { getVisiblePosts } from '../../server/database/circle/posts'
import { formatDay, parseDay } from '../../server/database/plans/days'
import { DROPS } from '../../server/database/plans/plans'
import { createApiClient, loadAllRows } from '../support/apiClient'
import {
  SHARED_PLAN_ID,
  DONE_GOAL_ID,
  DONE_PLAN_ID,
  DUE_PLAN_ID,
  EVENING_PLAN_ID,
  getSeedCheckInId,
  NOT_DUE_PLAN_ID,
  MORNING_GOAL_ID,
  UNJOINED_PLAN_ID,
  PHOTO_PLAN_ID,
} from './seedPlans'

/** The beginning of May 7, 2024 in China, as phones send this day. */
const TODAY = Date.UTC(2024, 4, 6, 16)
/** What phones in China send as `timeDifference`: UTC minus local time, in ms. */
const CHINA_TIME_DIFFERENCE = -8 * HOUR
const CHECK_IN_FIELDS = { state: CIRCLE_POSTING.NOT_POSTED, timeDifference: CHINA_TIME_DIFFERENCE }
/** The app's codes for what a calendar shows. */
const CALENDAR = { WEEK: 1, MONTH: 2 }

/** Creates a database in which it is `hour` o'clock in China. */
function createDatabaseAt(hour: number) {
  const db = new Database()
  db.now = () => TODAY + hour * HOUR
  return db
}

test.each([
  { title: 'is due', planId: DUE_PLAN_ID, expected: PLAN_BUTTON.DUE },
  { title: 'is done', planId: DONE_PLAN_ID, expected: PLAN_BUTTON.DONE },
  { title: 'is done and can be repeated', planId: SHARED_PLAN_ID, expected: PLAN_BUTTON.AGAIN },
  { title: 'is due on other days', planId: NOT_DUE_PLAN_ID, expected: PLAN_BUTTON.NONE },
  { title: 'belongs to others', planId: UNJOINED_PLAN_ID, expected: PLAN_BUTTON.JOIN },
])('the button of a plan that $title has the state $expected', async ({ planId, expected }) => {
  const plan = await createApiClient('main', createDatabaseAt(12))('getPlanDetails', { planId })
  expect(plan.planButtonState).toBe(expected)
})

describe('a check-in', () => {
  test("shows in the user's days, in the ranking, in the badge of the home tab and in the calendar", async () => {
    const callApi = createApiClient('main', createDatabaseAt(12))
    const loadProgress = async () => {
      const plan = await callApi('getPlanDetails', { planId: DUE_PLAN_ID })
      const ranking = await callApi('getDataRainList')
      const { haveUserGoal } = await callApi('getQuickLinkList')
      const { dateList } = await callApi('getDataDate', {
        planId: DUE_PLAN_ID,
        flagDate: TODAY,
        type: CALENDAR.WEEK,
        newType: CALENDAR_MARKS.OWN_IN_PLAN,
      })
      return {
        days: plan.accomplishDayNum!,
        drops: ranking.planRainNum!,
        duePlans: haveUserGoal!.goalCount!,
        isTodayMarked: dateList!.includes('2024-05-07'),
      }
    }

    const before = await loadProgress()
    expect(before.isTodayMarked).toBe(false)
    await callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS })
    expect(await loadProgress()).toEqual({
      days: before.days + 1,
      drops: before.drops + DROPS.FIRST_OF_DAY,
      duePlans: before.duePlans - 1,
      isTodayMarked: true,
    })
  })

  test('is only accepted once a day', async () => {
    const callApi = createApiClient('main', createDatabaseAt(12))
    await callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS })
    const secondCheckIn = callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS })
    await expect(secondCheckIn).rejects.toMatchObject({ msg: '今日已打卡' })
  })

  test("counts for the day of the phone's time zone", async () => {
    const callApi = createApiClient('newUser', createDatabaseAt(6))
    const monthlyPlan = { cateId: 1, signType: PLAN_SCHEDULE.MONTHLY, signFrequency: 9 }
    const planId = await callApi('addOrUpdatePlanInfo', monthlyPlan)
    // When it is six in the morning in China, it is still the evening before in London.
    const LONDON_TIME_DIFFERENCE = -HOUR
    await callApi('submitPlan', { planId, ...CHECK_IN_FIELDS, timeDifference: LONDON_TIME_DIFFERENCE })
    const marks = await callApi('getDataDate', {
      flagDate: TODAY,
      type: CALENDAR.MONTH,
      newType: CALENDAR_MARKS.OWN_IN_ALL_PLANS,
    })
    expect(marks).toEqual({ dateList: ['2024-05-06'] })
    expect((await callApi('getPlanDetails', { planId })).planButtonState).toBe(PLAN_BUTTON.DONE)
  })

  test('is not stored if the text contains forbidden words', async () => {
    const callApi = createApiClient('main', createDatabaseAt(12))
    const response = await callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS, content: '特效药' })
    expect(response).toEqual({ state: false, sensitiveWord: ['特效药'] })
    const plan = await callApi('getPlanDetails', { planId: DUE_PLAN_ID })
    expect(plan.planButtonState).toBe(PLAN_BUTTON.DUE)
  })

  test('can be posted to the circle, and disappears from the log when a moderator hides the post', async () => {
    // Just before midnight, so that the new check-in is the latest in the log.
    const db = createDatabaseAt(23.99)
    const callApi = createApiClient('main', db)
    const postCheckIn = (content: string) =>
      callApi('submitPlan', {
        ...CHECK_IN_FIELDS,
        planId: SHARED_PLAN_ID,
        state: CIRCLE_POSTING.POSTED_TO_CIRCLE,
        content,
        image: 'a.png,b.png',
      })
    const loadLatestEntry = async () => {
      const [latestEntry] = await callApi('getPlanLog', { planId: SHARED_PLAN_ID })
      return latestEntry
    }

    await postCheckIn('跳完了')
    const post = getVisiblePosts(db).at(-1)!
    expect(post).toMatchObject({
      forumId: FORUM.GOAL,
      content: '跳完了',
      images: ['a.png', 'b.png'],
      topic: { id: SHARED_PLAN_ID },
    })
    expect(await loadLatestEntry()).toMatchObject({ content: '跳完了', postId: post.postId, adminIdentity: true })
    // Without a type, this operation hides the post.
    await callApi('operationPost', { postId: post.postId })
    expect(await loadLatestEntry()).not.toMatchObject({ content: '跳完了' })
  })
})

test('a new user has no plans, so the badge of the home tab says so', async () => {
  const { haveUserGoal } = await createApiClient('newUser')('getQuickLinkList')
  expect(haveUserGoal).toEqual({ haveGoal: false, goalCount: 0 })
})

describe('at noon, the server rejects', () => {
  /** The app's code for a text with forbidden words. */
  const FORBIDDEN_WORDS_ERROR = 370042
  const seedDatabase = new Database()
  const CREATOR_ID = getSeedUser(seedDatabase, 'main').userId
  const MEMBER_ID = getSeedUser(seedDatabase, 'unpaidExaminee').userId

  interface RejectionCase {
    title: string
    user: SeedUserKey
    endpoint: EndpointName
    fields: Record<string, unknown>
    error: { msg: string } | { code: number }
  }
  test.each<RejectionCase>([
    {
      title: 'a check-in outside the hours of the plan',
      user: 'main',
      endpoint: 'submitPlan',
      fields: { planId: EVENING_PLAN_ID, ...CHECK_IN_FIELDS },
      error: { msg: '不在打卡时间段' },
    },
    {
      title: 'a check-in without photos, if the plan requires them',
      user: 'main',
      endpoint: 'submitPlan',
      fields: { planId: PHOTO_PLAN_ID, ...CHECK_IN_FIELDS },
      error: { msg: '请上传1至9张图片' },
    },
    {
      title: 'joining a plan twice',
      user: 'main',
      endpoint: 'addPlan',
      fields: { planId: SHARED_PLAN_ID },
      error: { code: ALREADY_JOINED_ERROR },
    },
    {
      title: 'likes by users who are not members',
      user: 'main',
      endpoint: 'planUserLogLike',
      fields: { id: getSeedCheckInId(UNJOINED_PLAN_ID), type: LIKE_TYPE.LIKE },
      error: { msg: '您未加入该计划，不支持评论和点赞' },
    },
    {
      title: 'comments with forbidden words',
      user: 'main',
      endpoint: 'planUserLogComment',
      fields: { id: getSeedCheckInId(SHARED_PLAN_ID), content: '加微信' },
      error: { code: FORBIDDEN_WORDS_ERROR },
    },
    {
      title: 'removing the creator of a plan',
      user: 'main',
      endpoint: 'deletePlan',
      fields: { planId: SHARED_PLAN_ID, userCode: CREATOR_ID },
      error: { msg: '不能删除计划创建人' },
    },
    {
      title: 'removing a member, if the user has not created the plan',
      user: 'teamLeader',
      endpoint: 'deletePlan',
      fields: { planId: SHARED_PLAN_ID, userCode: MEMBER_ID },
      error: { msg: '只有创建人可以删除参与者' },
    },
    {
      title: 'changing a plan, if the user has not created it',
      user: 'teamLeader',
      endpoint: 'addOrUpdatePlanInfo',
      fields: { planId: SHARED_PLAN_ID },
      error: { msg: '只有创建人可以编辑计划' },
    },
    {
      title: 'showing a personal plan to others',
      user: 'teamLeader',
      endpoint: 'getPlanDetails',
      fields: { planId: DUE_PLAN_ID },
      error: { msg: '计划不存在' },
    },
    {
      title: 'a check-in outside the hours of a goal',
      user: 'main',
      endpoint: 'submitClock',
      fields: { id: MORNING_GOAL_ID },
      error: { msg: '不在打卡时间段' },
    },
    {
      title: 'a second check-in for a goal on the same day',
      user: 'main',
      endpoint: 'submitClock',
      fields: { id: DONE_GOAL_ID },
      error: { msg: '今日已打卡' },
    },
  ])('$title', async ({ user, endpoint, fields, error }) => {
    const callApi = createApiClient(user, createDatabaseAt(12))
    await expect(callApi(endpoint, fields)).rejects.toMatchObject(error)
  })
})

test.each([
  { place: 'Hawaii', localMidnight: Date.UTC(2024, 4, 7, 10) },
  { place: 'China', localMidnight: TODAY },
  { place: 'Samoa', localMidnight: Date.UTC(2024, 4, 6, 11) },
])('the server knows which day a phone in $place means by its local midnight', ({ localMidnight }) => {
  const day = parseDay(new Database(), String(localMidnight))
  expect(formatDay(day)).toBe('2024-05-07')
})

test('the log of a personal plan can be requested for a day, and the log of a shared plan for a month', async () => {
  const callApi = createApiClient('main', createDatabaseAt(12))
  const countCheckIns = async (planId: number, selectDay?: number) => {
    const checkIns = await loadAllRows((currentPage, pageSize) =>
      callApi('getPlanLog', { planId, selectDay, currentPage, pageSize }),
    )
    return checkIns.length
  }
  expect(await countCheckIns(DONE_PLAN_ID, TODAY)).toBe(1)
  // Without a day, the server returns today's check-ins. For a shared plan, a day stands for its whole month.
  const countToday = await countCheckIns(SHARED_PLAN_ID)
  const countThisMonth = await countCheckIns(SHARED_PLAN_ID, TODAY)
  expect(countToday).toBeGreaterThan(0)
  // It is the seventh day of the month, and most members check in every day.
  expect(countThisMonth).toBeGreaterThan(4 * countToday)
})

test('a member only leaves the plan, whereas the creator deletes it for everybody', async () => {
  const PLAN_DELETED_ERROR = 380012
  const db = createDatabaseAt(12)
  const callAsCreator = createApiClient('customer', db)
  const callAsMember = createApiClient('main', db)

  await callAsMember('deletePlan', { planId: PHOTO_PLAN_ID })
  expect(await callAsMember('getPlanDetails', { planId: PHOTO_PLAN_ID })).toMatchObject({
    planButtonState: PLAN_BUTTON.JOIN,
    peopleNum: 2,
    accomplishDayNum: 0,
  })

  await callAsCreator('deletePlan', { planId: PHOTO_PLAN_ID })
  const request = callAsMember('getPlanDetails', { planId: PHOTO_PLAN_ID })
  await expect(request).rejects.toMatchObject({ code: PLAN_DELETED_ERROR })
})
