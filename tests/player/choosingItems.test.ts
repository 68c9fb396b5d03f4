import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { closePlayer, pause, play, player, playItem, playRecording } from '@/store/player'
import { waitForPromises } from '../support/clock'
import {
  createCourseRequest,
  createItemResponse,
  openPlayerPageBeforeEach,
  PAGE_WITHOUT_PLAYER,
  phone,
  playUntil,
  server,
  takeReports,
} from './simulatedPlayer'

/** Which item is in the player after the user has chosen one, and whether it plays. */

openPlayerPageBeforeEach()
beforeEach(() => {
  feedback.toast = undefined
})

/** From now on, the server responds to a request for an item only when the test calls `respond` with the id of the item. */
function holdItemResponses() {
  const responses = new Map<number, () => void>()
  server.getItem = (fields) =>
    new Promise((resolve) => responses.set(Number(fields.id), () => resolve(createItemResponse(fields))))
  return { respond: (itemId: number) => responses.get(itemId)!() }
}

test('the new item keeps no fields of the previous one', async () => {
  playRecording({ type: ITEM_TYPE.CLASS_LESSON, id: 1, src: '/media/1', practicalApiType: 2, nextId: 4 })
  await playItem(createCourseRequest(2))
  expect(player.item).toMatchObject({ id: 2, practicalApiType: '', nextId: -1 })
})

test('an item without a recording is in the player, but nothing plays', async () => {
  await playItem(createCourseRequest(1))
  server.getItem = (fields) =>
    createItemResponse(fields, { audioAddress: '', title: null }, { lastOne: 0, nextOne: null })
  await playItem(createCourseRequest(2))
  expect(player.item).toMatchObject({ id: 2, src: '', title: '', prevId: -1, nextId: -1 })
  expect(player.paused).toBe(true)
  expect(phone.isPlaying).toBe(false)
  expect(phone.track).toBeUndefined()
})

test('a response is ignored if the user has chosen another item meanwhile', async () => {
  const { respond } = holdItemResponses()
  const firstResult = playItem(createCourseRequest(1))
  const secondResult = playItem(createCourseRequest(2))
  respond(2)
  respond(1)
  expect(await firstResult, 'the first item does not play').toBe(false)
  expect(await secondResult, 'the second item plays').toBe(true)
  expect(player.item?.id).toBe(2)
})

test('a response is ignored if the user has closed the player meanwhile', async () => {
  const { respond } = holdItemResponses()
  const result = playItem(createCourseRequest(3))
  closePlayer()
  respond(3)
  expect(await result, 'the item does not play').toBe(false)
  expect(player.item).toBeUndefined()
  expect(phone.isPlaying).toBe(false)
})

describe('the previous item stays in the player, paused', () => {
  test.each([
    {
      reason: 'the user’s access to the team column has expired',
      getItem: () => createItemResponse({ id: 2 }, { canBuy: false }),
      message: '专栏已过期',
    },
    {
      reason: 'the team column has been withdrawn',
      getItem: () => createItemResponse({ id: 2 }, { canBuy: true, canShelves: false }),
      message: '专栏已下架',
    },
    {
      reason: 'there is no connection',
      getItem: () => Promise.reject(new Error('offline')),
      message: '网络异常，请稍后再试!',
    },
  ])('if $reason', async ({ getItem, message }) => {
    await playItem({ type: ITEM_TYPE.TEAM_COURSE, id: 1 })
    playUntil(80)
    server.getItem = getItem
    expect(await playItem({ type: ITEM_TYPE.TEAM_COURSE, id: 2 })).toBe(false)
    expect(player.item?.id).toBe(1)
    expect(player.paused).toBe(true)
    expect(phone.isPlaying).toBe(false)
    expect(feedback.toast?.text).toBe(message)

    takeReports()
    closePlayer()
    expect(takeReports()).toEqual([{ endpoint: 'studyDuration', duration: 80 }])
  })
})

test.each([
  { meanwhile: 'the user pauses', act: pause, isPlaying: false },
  {
    meanwhile: 'the user opens a page without a mini player',
    act: () => relaunch(PAGE_WITHOUT_PLAYER),
    isPlaying: false,
  },
  {
    meanwhile: 'the user pauses and plays again',
    act() {
      pause()
      play()
    },
    isPlaying: true,
  },
])('an item that arrives after $meanwhile: playing $isPlaying', async ({ act, isPlaying }) => {
  await playItem(createCourseRequest(1))
  const { respond } = holdItemResponses()
  const loading = playItem(createCourseRequest(2))
  await act()
  respond(2)
  await loading
  expect(player.item?.id).toBe(2)
  expect(player.pendingItem).toBeUndefined()
  expect(player.paused).toBe(!isPlaying)
  expect(phone.isPlaying).toBe(isPlaying)
})

test.each([
  { second: 'another content', firstFields: { contentId: 7, src: '/a' }, secondFields: { contentId: 8, src: '/a' } },
  { second: 'another address', firstFields: { src: '/a' }, secondFields: { src: '/b' } },
])('a recording with the same id but $second starts from its beginning', ({ firstFields, secondFields }) => {
  const item = { type: ITEM_TYPE.CLASS_LESSON, id: 1 }
  playRecording({ ...item, ...firstFields })
  playUntil(40)
  playRecording({ ...item, ...secondFields })
  expect(player.position).toBe(0)
  expect(phone.isPlaying).toBe(true)
})

test.each([
  { recording: 'the same address, signed anew', firstFields: { src: '/a?t=1' }, secondFields: { src: '/a?t=2' } },
  {
    recording: 'the same content at another address',
    firstFields: { contentId: 7, src: '/a?t=1' },
    secondFields: { contentId: 7, src: '/b?t=2' },
  },
])('a recording with $recording goes on', ({ firstFields, secondFields }) => {
  const item = { type: ITEM_TYPE.CLASS_LESSON, id: 1 }
  playRecording({ ...item, ...firstFields })
  playUntil(40)
  playRecording({ ...item, ...secondFields })
  expect(player.position).toBe(40)
  expect(phone.isPlaying).toBe(true)
})

test('shows a message if the phone can’t play a recording and there is no new address for it', async () => {
  playRecording({ type: ITEM_TYPE.CLASS_LESSON, id: 1, src: '/a', fetchNewSrc: async () => undefined })
  phone.send({ type: 'error' })
  feedback.toast = undefined
  play()
  await waitForPromises()
  expect(feedback.toast).toMatchObject({ text: '播放失败，请刷新重试' })
  expect(player.paused).toBe(true)
  expect(player.pendingItem).toBeUndefined()
})

test('an item that was put into the player without playing is reported only when it starts', async () => {
  await playItem(createCourseRequest(1), { start: false })
  expect(player.item?.id).toBe(1)
  expect(player.paused).toBe(true)
  expect(phone.track).toBeUndefined()
  expect(takeReports()).toEqual([])

  play()
  expect(phone.isPlaying).toBe(true)
  expect(takeReports(), 'a play of the course, and one of its recording').toHaveLength(2)
})
