/** The mock server's rules for check-ins to plans and goals: when it accepts them, and where they count and show. */

import { describe, expect, test } from 'vitest'
import { CALENDAR_MARKS, CIRCLE_POSTING, PLAN_BUTTON, PLAN_SCHEDULE } from '@/apis/records/plans'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { HOUR } from '../../server/core/time'
import { FORUM } from '../../server/database/circle/forums'
import { getVisiblePosts } from '../../server/database/circle/posts'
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

/** Midnight at the start of May 7, 2024 in China. Phones send a day as the time of its local midnight. */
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
  { condition: 'is due', planId: DUE_PLAN_ID, expected: PLAN_BUTTON.DUE },
  { condition: 'is done', planId: DONE_PLAN_ID, expected: PLAN_BUTTON.DONE },
  { condition: 'is done and can be repeated', planId: SHARED_PLAN_ID, expected: PLAN_BUTTON.AGAIN },
  { condition: 'is due on other days', planId: NOT_DUE_PLAN_ID, expected: PLAN_BUTTON.NONE },
  { condition: 'the user has not joined', planId: UNJOINED_PLAN_ID, expected: PLAN_BUTTON.JOIN },
])('the state of the button tells that a plan $condition', async ({ planId, expected }) => {
  const plan = await createApiClient('main', createDatabaseAt(12))('getPlanDetails', { planId })
  expect(plan.planButtonState).toBe(expected)
})

describe('check-ins', () => {
  test("a check-in shows in the user's days, in the ranking, in the badge of the home tab and in the calendar", async () => {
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

  test('the server accepts one check-in a day', async () => {
    const callApi = createApiClient('main', createDatabaseAt(12))
    await callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS })
    const secondCheckIn = callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS })
    await expect(secondCheckIn).rejects.toMatchObject({ msg: '今日已打卡' })
  })

  test("a check-in counts for the day of the phone's time zone", async () => {
    const callApi = createApiClient('newUser', createDatabaseAt(6))
    // Users can check in to a monthly plan on any day, so the weekday in London doesn't matter.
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

  test('a check-in with forbidden words is not stored', async () => {
    const FORBIDDEN_WORD = '特效药' // "Miracle drug"
    const callApi = createApiClient('main', createDatabaseAt(12))
    const response = await callApi('submitPlan', { planId: DUE_PLAN_ID, ...CHECK_IN_FIELDS, content: FORBIDDEN_WORD })
    expect(response).toEqual({ state: false, sensitiveWord: [FORBIDDEN_WORD] })
    const plan = await callApi('getPlanDetails', { planId: DUE_PLAN_ID })
    expect(plan.planButtonState).toBe(PLAN_BUTTON.DUE)
  })

  test('a check-in can be posted to the circle, and disappears from the log when a moderator hides the post', async () => {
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
    // The user `main` is a moderator, so the app has to offer moderation.
    expect(await loadLatestEntry()).toMatchObject({ content: '跳完了', postId: post.postId, adminIdentity: true })
    // Without a type, this operation hides the post.
    await callApi('operationPost', { postId: post.postId })
    // The log still has the check-ins of other members.
    expect((await loadLatestEntry()).content).not.toBe('跳完了')
  })
})

describe('rejected requests', () => {
  /** The app's code for a text with forbidden words. */
  const FORBIDDEN_WORDS_ERROR = 370042

  interface RejectionCase {
    title: string
    endpoint: EndpointName
    fields: Record<string, unknown>
    error: { msg: string } | { code: number }
  }
  test.each<RejectionCase>([
    {
      title: 'a check-in outside the hours of the plan',
      endpoint: 'submitPlan',
      fields: { planId: EVENING_PLAN_ID, ...CHECK_IN_FIELDS },
      error: { msg: '不在打卡时间段' },
    },
    {
      title: 'a check-in without photos, if the plan requires them',
      endpoint: 'submitPlan',
      fields: { planId: PHOTO_PLAN_ID, ...CHECK_IN_FIELDS },
      error: { msg: '请上传1至9张图片' },
    },
    {
      title: 'comments with forbidden words',
      endpoint: 'planUserLogComment',
      fields: { id: getSeedCheckInId(SHARED_PLAN_ID), content: '加微信' },
      error: { code: FORBIDDEN_WORDS_ERROR },
    },
    {
      title: 'a check-in outside the hours of a goal',
      endpoint: 'submitClock',
      fields: { id: MORNING_GOAL_ID },
      error: { msg: '不在打卡时间段' },
    },
    {
      title: 'a second check-in for a goal on the same day',
      endpoint: 'submitClock',
      fields: { id: DONE_GOAL_ID },
      error: { msg: '今日已打卡' },
    },
  ])('at noon, the server rejects $title', async ({ endpoint, fields, error }) => {
    const callApi = createApiClient('main', createDatabaseAt(12))
    await expect(callApi(endpoint, fields)).rejects.toMatchObject(error)
  })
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
