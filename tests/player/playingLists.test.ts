import { beforeEach, expect, test, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { closePlayer, pause, play, player, playItem, playNext, playPrevious, updateNeighbors } from '@/store/player'
import { waitForPromises } from '../support/clock'
import {
  createCourseRequest,
  createCourseResponse,
  createItemResponse,
  openPlayerPageBeforeEach,
  PAGE_WITHOUT_PLAYER,
  phone,
  playUntil,
  server,
  takeReports,
} from './simulatedPlayer'

/** How the player goes from one item of a list to the next. The list is a column with the courses 1, 2 and 3. */

openPlayerPageBeforeEach()
beforeEach(() => {
  server.getItem = createCourseResponse
  feedback.toast = undefined
})

const OLDEST_COURSE = 1
const NEWEST_COURSE = 3

test('the next course plays by itself after the end of a course, even on a page without a mini player', async () => {
  await playItem(createCourseRequest(2, 'desc'))
  playUntil(100)
  await relaunch(PAGE_WITHOUT_PLAYER)
  expect(phone.isPlaying).toBe(true)

  phone.send({ type: 'ended' })
  await vi.waitFor(() => expect(player.item?.id).toBe(1))
  expect(phone.track?.src).toBe('/media/1')
  expect(phone.isPlaying).toBe(true)
  expect(player.paused).toBe(false)
  const listeningTimes = takeReports().filter(({ endpoint }) => endpoint === 'studyDuration')
  expect(listeningTimes).toEqual([{ endpoint: 'studyDuration', duration: 300 }])
})

test('a page without a mini player can’t start an item', async () => {
  await playItem(createCourseRequest(1))
  await relaunch(PAGE_WITHOUT_PLAYER)
  pause()
  play()
  expect(phone.isPlaying).toBe(false)

  await playItem(createCourseRequest(3))
  expect(player.item?.id).toBe(3)
  expect(player.paused).toBe(true)
  expect(phone.isPlaying).toBe(false)
})

const EVENTS_AT_END = [
  { order: 'before', events: ['pause', 'ended'] },
  { order: 'after', events: ['ended', 'pause'] },
] as const

test.each(EVENTS_AT_END)('goes on if the phone sends "pause" just $order the end', async ({ events }) => {
  await playItem(createCourseRequest(2, 'desc'))
  playUntil(299)
  for (const type of events) phone.send({ type })
  await waitForPromises()
  expect(player.item?.id).toBe(1)
  expect(player.paused).toBe(false)
  expect(phone.isPlaying).toBe(true)
})

test.each(EVENTS_AT_END)('stays paused if the phone repeats "pause" $order the end', async ({ events }) => {
  await playItem(createCourseRequest(2, 'desc'))
  playUntil(299)
  pause()
  for (const type of events) phone.send({ type })
  await waitForPromises()
  expect(player.paused).toBe(true)
})

/** The column's second course has only a film. */
function removeRecordingOfSecondCourse() {
  server.getItem = (fields) => createCourseResponse(fields, Number(fields.id) === 2 ? { audioAddress: '' } : {})
}

test('skips a course without a recording after the end of a course', async () => {
  removeRecordingOfSecondCourse()
  await playItem(createCourseRequest(3, 'desc'))
  playUntil(299)
  phone.send({ type: 'ended' })
  await waitForPromises()
  expect(player.item?.id).toBe(1)
  expect(phone.isPlaying).toBe(true)
})

test('doesn’t skip a course without a recording if the user taps "next"', async () => {
  removeRecordingOfSecondCourse()
  await playItem(createCourseRequest(3, 'desc'))
  await playNext()
  expect(player.item?.id).toBe(2)
  expect(feedback.toast?.text).toBe('这一节暂时没有音频')
})

test('a list ends where the server sends the text "-1" for the next item', async () => {
  server.getItem = (fields) => createItemResponse(fields, {}, { nextOne: '-1' })
  await playItem(createCourseRequest(1))
  expect(player.item?.nextId).toBe(-1)
})

test('reports for each course whether the user has listened to its end', async () => {
  await playItem(createCourseRequest(3, 'desc'))
  playUntil(100)
  await playNext()
  playUntil(100)
  phone.send({ type: 'ended' })
  await waitForPromises()
  playUntil(100)
  closePlayer()

  const studyRecords = takeReports().filter(({ endpoint }) => endpoint === 'completeCourse')
  expect(studyRecords).toMatchObject([
    { courseId: 3, fullStudy: 0 },
    { courseId: 2, fullStudy: 1 },
    { courseId: 1, fullStudy: 0 },
  ])
})

test('tells the user at the last and at the first course that there are no more', async () => {
  await playItem(createCourseRequest(OLDEST_COURSE, 'desc'))
  expect(await playNext()).toBe(false)
  expect(feedback.toast?.text).toBe('已经是最后一篇了')

  await playItem(createCourseRequest(NEWEST_COURSE, 'desc'))
  expect(await playPrevious()).toBe(false)
  expect(feedback.toast?.text).toBe('已经是第一篇了')
})

test('follows a list whose order the user has reversed', async () => {
  await playItem(createCourseRequest(OLDEST_COURSE, 'desc'))
  await updateNeighbors(ITEM_TYPE.COURSE, 'asc')
  expect(player.item).toMatchObject({ id: OLDEST_COURSE, order: 'asc', prevId: -1, nextId: 2 })
  expect(await playNext()).toBe(true)
  expect(player.item?.id).toBe(2)
})

test('in the weekly news, the id of the next item also contains its resource type', async () => {
  server.getItem = (fields) => createItemResponse(fields, {}, { nextOne: '12_5' })
  await playItem({ type: ITEM_TYPE.WEEKLY_NEWS, id: 4, resourceType: 3 })
  takeReports()
  await playNext()
  expect(player.item).toMatchObject({ id: 12, type: ITEM_TYPE.WEEKLY_NEWS, resourceType: '5', unid: '12_5' })
  expect(takeReports()[0]).toEqual({ endpoint: 'addPlayCounts', pkId: 12, type: 'article' })
})

/** The storage key of the positions in seconds. Each position is stored under the type, the column and the id of its course. */
const POSITIONS_KEY = 'audioPositionData'
const POSITION_IN_OTHER_COLUMN = { type1columnId55audio9: 30 }

test('a course goes on where the user has left it', async () => {
  storage.set(POSITIONS_KEY, { type1columnId5audio1: 125 })
  await playItem(createCourseRequest(1))
  expect(phone.track?.startAt).toBe(125)
})

test('each column keeps the position of the last course, until that has ended', async () => {
  storage.set(POSITIONS_KEY, { type1columnId5audio1: 125, ...POSITION_IN_OTHER_COLUMN })
  await playItem(createCourseRequest(2))
  playUntil(40)
  expect(storage.get(POSITIONS_KEY)).toEqual({ type1columnId5audio2: 40, ...POSITION_IN_OTHER_COLUMN })
  phone.send({ type: 'ended' })
  expect(storage.get(POSITIONS_KEY)).toEqual(POSITION_IN_OTHER_COLUMN)
})
