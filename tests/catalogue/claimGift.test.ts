import { beforeEach, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { getCurrentRoute } from '@/navigation'
import { useClaim } from '@/pages/home/receive/useClaim'
import { feedback } from '@/platform/feedback'
import { contentSource } from '@/apis/contentSource'
import { player, playRecording } from '@/store/player'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()

const COURSE_ID = 7
const GIFT = { courseId: COURSE_ID }
const HOME_TAB = 'pages/index/Index'
/** After a message, the user can read it before the next page opens. */
const waitForRedirect = () => advanceTime(1600)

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
  expect(getCurrentRoute()).toBe('pages/home/courseDetail/CourseDetail')
  expect(contentSource.get()).toBeUndefined()
})

test('a withdrawn course leads to the home tab', async () => {
  await openClaimPage()
  await respond('getGivingCourseDetail', { ...GIFT, courseShelves: 0 })
  await waitForRedirect()
  expect(getCurrentRoute()).toBe(HOME_TAB)
  expect(contentSource.get()).toBeUndefined()
})

test('after a rejected claim, the page loads the gift again', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respondWithEnvelope('teamGivingLesson', { code: 1, msg: '已抢光' })
  // The user may have claimed the course before.
  await respond('getTeamCourseDetail', { isPower: false })
  await waitForRedirect()
  expect(getPendingEndpoints()).toContain('getTeamGivingCourseDetail')
  expect(getPendingEndpoints()).not.toContain('teamGivingLesson')
})

test('a double tap claims the course once', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  void claim()
  await advanceTime()
  expect(getPendingEndpoints().filter((name) => name === 'teamGivingLesson')).toHaveLength(1)
})

test('an expired gift leads to the home tab', async () => {
  const { claim } = await openTeamClaimPage()
  await respond('getTeamGivingCourseDetail', GIFT)
  void claim()
  await respond('teamGivingLesson', { isOverdue: true })
  expect(feedback.toast?.text).toBe('领取链接已过期')
  await waitForRedirect()
  expect(getCurrentRoute()).toBe(HOME_TAB)
  expect(contentSource.get()).toBeUndefined()
})

test('the player closes after the claim, because it may contain the sample of the course', async () => {
  const { claim } = await openClaimPage()
  await respond('getGivingCourseDetail', GIFT)
  playRecording({ type: ITEM_TYPE.COURSE, id: COURSE_ID, src: '/media/samples/7.mp3', title: '试听' })
  expect(player.item).toBeDefined()
  void claim()
  await respond('givingLesson')
  expect(player.item).toBeUndefined()
})
