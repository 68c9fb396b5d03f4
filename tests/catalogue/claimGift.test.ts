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
const HOME_TAB = 'pages/index/Index'
/** The endpoints that claim a course. Only claims of team courses can expire. */
const CLAIM = 'givingLesson'
const CLAIM_OF_TEAM_COURSE = 'teamGivingLesson'

/** The page shows a message for up to 1.5 seconds before it opens another page or loads the gift again. */
const waitForMessageEnd = () => advanceTime(1600)
/** After a successful claim, the app remembers that the course was a gift. Each test starts without such a value. */
const expectNotStoredAsGift = () => expect(contentSource.get()).toBeUndefined()

/** Opens the page on which a friend claims the course. */
const openClaimPage = (query = {}) =>
  runInPage(useClaim, { path: 'pages/home/receive/Receive', query: { courseId: COURSE_ID, ...query } })
const openTeamClaimPage = () => openClaimPage({ isTeam: 'team', orderId: 3 })

beforeEach(() => {
  feedback.toast = undefined
})

test('a free course opens at once, without being claimed', async () => {
  await openClaimPage()
  await respond('getGivingCourseDetail', { ...GIFT, courseBeFree: true })
  expect(getCurrentPath()).toBe('pages/home/courseDetail/CourseDetail')
  expectNotStoredAsGift()
})

test('a withdrawn course leads to the home tab', async () => {
  await openClaimPage()
  await respond('getGivingCourseDetail', { ...GIFT, courseShelves: 0 })
  await waitForMessageEnd()
  expect(getCurrentPath()).toBe(HOME_TAB)
  expectNotStoredAsGift()
})

test('after a rejected claim, the page loads the gift again', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respondWithEnvelope(CLAIM_OF_TEAM_COURSE, { code: 1, msg: '已抢光' })
  // The page checks whether the user already has the course, and learns that this isn't so.
  await respond('getTeamCourseDetail', { isPower: false })
  await waitForMessageEnd()
  expect(getPendingEndpoints()).toContain('getTeamGivingCourseDetail')
  expect(getPendingEndpoints()).not.toContain(CLAIM_OF_TEAM_COURSE)
})

test('a double tap claims the course once', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  void claim()
  await advanceTime()
  expect(getPendingEndpoints().filter((name) => name === CLAIM_OF_TEAM_COURSE)).toHaveLength(1)
})

test('an expired gift leads to the home tab', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respond(CLAIM_OF_TEAM_COURSE, { isOverdue: true })
  expect(feedback.toast?.text).toBe('领取链接已过期')
  await waitForMessageEnd()
  expect(getCurrentPath()).toBe(HOME_TAB)
  expectNotStoredAsGift()
})

test('after a reload of the gift, the response to the earlier request is ignored', async () => {
  const { gift } = await openClaimPage()
  await advanceTime() // The page sends its first request.
  void gift.claims.reload()
  await respond('getGivingCourseDetail', { ...GIFT, getNum: 1 })
  expect(gift.detail.value).toBeUndefined()
  await respond('getGivingCourseDetail', { ...GIFT, getNum: 2 })
  expect(gift.detail.value?.getNum).toBe(2)
})

test('a claim stores that the course was a gift, and closes the player, which may contain its sample', async () => {
  const { claim } = await openClaimPage()
  await respond('getGivingCourseDetail', GIFT)
  playRecording({ type: ITEM_TYPE.COURSE, id: COURSE_ID, src: '/media/samples/7.mp3', title: '试听' })
  expect(player.item).toBeDefined()
  void claim()
  await respond(CLAIM)
  expect(player.item).toBeUndefined()
  expect(contentSource.get()).toMatchObject({ subTypeOfResource: CONTENT_SOURCE.GIFT })
})
