/**
 * How the player goes from one item of a list to the next. The list is a column with the courses 1 (the oldest), 2 and
 * 3. In the order "desc", the newest comes first: 3, 2, 1.
 */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { closePlayer, pause, play, player, playItem, playNext, playPrevious, updateNeighbors } from '@/store/player'
import { advanceTime, waitForPromises } from '../support/clock'
import { createCourseRequest, openPlayerPageBeforeEach, PAGE_WITHOUT_PLAYER } from './playerPage'
import { phone, playToEnd, playUntil, RECORDING_SECONDS } from './simulatedPhone'
import { clearReports, createColumnCourseData, createItemData, holdItems, server, takeReports } from './simulatedServer'

openPlayerPageBeforeEach()
beforeEach(() => {
  server.getItem = createColumnCourseData
  feedback.toast = undefined
})

test('the next course plays by itself after the end of a course, even on a page without a mini player', async () => {
  await playItem(createCourseRequest(2, 'desc'))
  await relaunch(PAGE_WITHOUT_PLAYER)
  expect(phone.isPlaying).toBe(true)

  playToEnd()
  await waitForPromises()
  expect(player.item?.id).toBe(1)
  expect(phone.track?.src).toBe('/media/1')
  expect(phone.isPlaying).toBe(true)
  expect(player.paused).toBe(false)
  const listeningTimes = takeReports().filter(({ endpoint }) => endpoint === 'studyDuration')
  expect(listeningTimes).toEqual([{ endpoint: 'studyDuration', duration: RECORDING_SECONDS }])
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
  { moment: 'before', events: ['pause', 'ended'] },
  { moment: 'after', events: ['ended', 'pause'] },
] as const

test.each(EVENTS_AT_END)(
  'the next course plays if the phone sends "pause" just $moment the end',
  async ({ events }) => {
    await playItem(createCourseRequest(2, 'desc'))
    playUntil(RECORDING_SECONDS - 1)
    for (const type of events) phone.sendEvent({ type })
    await waitForPromises()
    expect(player.item?.id).toBe(1)
    expect(player.paused).toBe(false)
    expect(phone.isPlaying).toBe(true)
  },
)

test.each(EVENTS_AT_END)(
  'a paused course stays paused if the phone repeats "pause" $moment the end',
  async ({ events }) => {
    await playItem(createCourseRequest(2, 'desc'))
    playUntil(RECORDING_SECONDS - 1)
    pause()
    for (const type of events) phone.sendEvent({ type })
    await waitForPromises()
    expect(player.paused).toBe(true)
  },
)

describe('while the next course is loading', () => {
  let respond: (itemId: number) => void
  beforeEach(async () => {
    vi.useFakeTimers()
    await playItem(createCourseRequest(2, 'desc'))
    respond = holdItems(createColumnCourseData).respond
  })
  afterEach(() => vi.useRealTimers())

  test.each([{ events: ['waiting'] }, { events: ['waiting', 'ready'] }] as const)(
    'a finished course doesn’t start again while the next one is loading, even after the events $events',
    async ({ events }) => {
      for (const type of events) phone.sendEvent({ type })
      playToEnd()
      await advanceTime(3000) // longer than the player waits before it repeats "play"
      expect(phone.isPlaying).toBe(false)
    },
  )

  test('the time of a finished course isn’t reported again if the user restarts it while the next one is loading', async () => {
    playToEnd()
    clearReports()
    pause()
    play()
    respond(1)
    await advanceTime()
    expect(player.item?.id).toBe(1)
    expect(takeReports().map(({ endpoint }) => endpoint)).not.toContain('studyDuration')
  })

  test('a page can put the finished course into the player without stopping the list', async () => {
    playToEnd()
    await playItem(createCourseRequest(2, 'desc'), { start: false })
    respond(1)
    await advanceTime()
    expect(player.item?.id).toBe(1)
    expect(phone.isPlaying).toBe(true)
  })
})

test('"next" on the lock screen also works if the phone can’t play the course', async () => {
  await playItem(createCourseRequest(2, 'desc'))
  phone.sendEvent({ type: 'error' })
  phone.sendEvent({ type: 'next' })
  await waitForPromises()
  expect(player.item?.id).toBe(1)
  expect(phone.isPlaying).toBe(true)
})

/** Removes the recording of the column's second course, as if it had only a video. */
function removeRecordingOfSecondCourse() {
  server.getItem = (fields) => createColumnCourseData(fields, Number(fields.id) === 2 ? { audioAddress: '' } : {})
}

test('a course without a recording is skipped after the end of the previous one', async () => {
  removeRecordingOfSecondCourse()
  await playItem(createCourseRequest(3, 'desc'))
  playToEnd()
  await waitForPromises()
  expect(player.item?.id).toBe(1)
  expect(phone.isPlaying).toBe(true)
})

test('a course without a recording isn’t skipped if the user taps "next"', async () => {
  removeRecordingOfSecondCourse()
  await playItem(createCourseRequest(3, 'desc'))
  await playNext()
  expect(player.item?.id).toBe(2)
  expect(feedback.toast?.text).toBe('这一节暂时没有音频')
})

test('a list ends where the server sends the text "-1" for the next item', async () => {
  server.getItem = (fields) => createItemData(fields, { nextOne: '-1' })
  await playItem(createCourseRequest(1))
  expect(player.item?.nextId).toBe(-1)
})

test('the app reports for each course whether the user has listened to its end', async () => {
  await playItem(createCourseRequest(3, 'desc'))
  playUntil(100)
  await playNext()
  playToEnd()
  await waitForPromises()
  playUntil(100)
  closePlayer()

  // "fullStudy" is 1 if the user has listened to the end.
  const studyRecords = takeReports().filter(({ endpoint }) => endpoint === 'completeCourse')
  expect(studyRecords).toMatchObject([
    { courseId: 3, fullStudy: 0 },
    { courseId: 2, fullStudy: 1 },
    { courseId: 1, fullStudy: 0 },
  ])
})

test('a message says at the last and at the first course that there are no more', async () => {
  await playItem(createCourseRequest(1, 'desc'))
  expect(await playNext()).toBe(false)
  expect(feedback.toast?.text).toBe('已经是最后一篇了')

  await playItem(createCourseRequest(3, 'desc'))
  expect(await playPrevious()).toBe(false)
  expect(feedback.toast?.text).toBe('已经是第一篇了')
})

describe('a reversed list', () => {
  beforeEach(() => playItem(createCourseRequest(1, 'desc')))

  test('the player follows the new order after the user has reversed the list', async () => {
    await updateNeighbors(ITEM_TYPE.COURSE, 'asc')
    expect(player.item).toMatchObject({ id: 1, order: 'asc', prevId: -1, nextId: 2 })
    expect(await playNext()).toBe(true)
    expect(player.item?.id).toBe(2)
  })

  test('the player keeps the old order if the user reverses the list twice in a row', async () => {
    await Promise.all([updateNeighbors(ITEM_TYPE.COURSE, 'asc'), updateNeighbors(ITEM_TYPE.COURSE, 'desc')])
    expect(player.item).toMatchObject({ order: 'desc', prevId: 2, nextId: -1 })
  })
})

test('in the weekly news, the id of the next item also contains its resource type', async () => {
  const { AUDIO, ARTICLE } = WEEKLY_NEWS_TYPE
  server.getItem = (fields) => createItemData(fields, { nextOne: `12_${ARTICLE}` })
  await playItem({ type: ITEM_TYPE.WEEKLY_NEWS, id: 4, resourceType: AUDIO })
  clearReports()
  await playNext()
  expect(player.item).toMatchObject({
    id: 12,
    type: ITEM_TYPE.WEEKLY_NEWS,
    resourceType: String(ARTICLE),
    unid: `12_${ARTICLE}`,
  })
  expect(takeReports()[0]).toEqual({ endpoint: 'addPlayCounts', pkId: 12, type: 'article' })
})
