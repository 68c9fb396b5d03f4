/** The page on which a friend claims a course that somebody gives away. */

import { beforeEach, expect, test } from 'vitest'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { ITEM_TYPE } from '@/apis/records/player'
import { getCurrentPath } from '@/navigation'
import { useClaim } from '@/pages/home/receive/useClaim'
import { feedback } from '@/platform/feedback'
import { player, playRecording } from '@/store/player'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()

const COURSE_ID = 7
const GIFT = { courseId: COURSE_ID }
const FREE_COURSE = { ...GIFT, courseBeFree: true }
const WITHDRAWN_COURSE = { ...GIFT, courseShelves: 0 }
const HOME_TAB = 'pages/index/Index'
const CLAIM_ENDPOINT = 'givingLesson'
const TEAM_CLAIM_ENDPOINT = 'teamGivingLesson'

/** The page shows a message for up to 1.5 seconds before it opens another page or loads the gift again. */
const waitForMessageEnd = () => advanceTime(1600)

/** Expects that the app hasn't stored the course as a gift, which it does after a successful claim. */
const expectNotStoredAsGift = () => expect(contentSource.get()).toBeUndefined()

/** Opens the page on which a friend claims the course. */
const openClaimPage = (query = {}) =>
  runInPage(useClaim, { path: 'pages/home/receive/Receive', query: { courseId: COURSE_ID, ...query } })
const openTeamClaimPage = () => openClaimPage({ isTeam: 'team', orderId: 3 })

beforeEach(() => {
  feedback.toast = undefined
})

test('a free course opens immediately, without being claimed', async () => {
  await openClaimPage()
  await respond('getGivingCourseDetail', FREE_COURSE)
  expect(getCurrentPath()).toBe('pages/home/courseDetail/CourseDetail')
  expectNotStoredAsGift()
})

test('a withdrawn course leads to the home tab', async () => {
  await openClaimPage()
  await respond('getGivingCourseDetail', WITHDRAWN_COURSE)
  await waitForMessageEnd()
  expect(getCurrentPath()).toBe(HOME_TAB)
  expectNotStoredAsGift()
})

test('after a rejected claim, the page loads the gift again', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respondWithEnvelope(TEAM_CLAIM_ENDPOINT, { code: 1, msg: '已抢光' })
  // The page asks whether the user has claimed the course before. The answer is no.
  await respond('getTeamCourseDetail', { isPower: false })
  await waitForMessageEnd()
  expect(getPendingEndpoints()).toContain('getTeamGivingCourseDetail')
  expect(getPendingEndpoints()).not.toContain(TEAM_CLAIM_ENDPOINT)
})

test('a double tap claims the course once', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  void claim()
  await advanceTime()
  expect(getPendingEndpoints().filter((name) => name === TEAM_CLAIM_ENDPOINT)).toHaveLength(1)
})

// Only gifts of team courses can expire.
test('an expired gift leads to the home tab', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respond(TEAM_CLAIM_ENDPOINT, { isOverdue: true })
  expect(feedback.toast?.text).toBe('领取链接已过期')
  await waitForMessageEnd()
  expect(getCurrentPath()).toBe(HOME_TAB)
  expectNotStoredAsGift()
})

test('after a reload of the gift, the response to the earlier request is ignored', async () => {
  const { gift } = await openClaimPage()
  await advanceTime() // The page sends its first request.
  void gift.claims.reload() // The response with the claims also contains the gift itself.
  await respond('getGivingCourseDetail', { ...GIFT, getNum: 1 }) // Answers the first request.
  expect(gift.detail.value).toBeUndefined()
  await respond('getGivingCourseDetail', { ...GIFT, getNum: 2 })
  expect(gift.detail.value?.getNum).toBe(2)
})

test('a claim stores that the course was a gift, and closes the player with the sample of the course', async () => {
  const { claim } = await openClaimPage()
  await respond('getGivingCourseDetail', GIFT)
  playRecording({ type: ITEM_TYPE.COURSE, id: COURSE_ID, src: '/media/samples/7.mp3', title: '试听' })
  expect(player.item).toBeDefined()
  void claim()
  await respond(CLAIM_ENDPOINT)
  expect(player.item).toBeUndefined()
  expect(contentSource.get()).toMatchObject({ subTypeOfResource: CONTENT_SOURCE.GIFT })
})
