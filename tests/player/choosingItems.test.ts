/** Which item is in the player after the user has chosen one, and whether it plays. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '@/apis/records/weeklyNews'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { closePlayer, pause, play, player, playItem, playRecording } from '@/store/player'
import { isItemLoading } from '@/store/player/state'
import { waitForPromises } from '../support/clock'
import { createCourseRequest, openPlayerPageBeforeEach, PAGE_WITHOUT_PLAYER } from './playerPage'
import { phone, playUntil } from './simulatedPhone'
import { clearReports, createItemData, getRecordingId, holdItems, server, takeReports } from './simulatedServer'

// This hook is registered first, so the page with the player is open before the toast is cleared
// below.
openPlayerPageBeforeEach()
beforeEach(() => {
  feedback.toast = undefined
})

describe('items that the server sends', () => {
  test('an item keeps no fields of the previous one', async () => {
    // Sets the two fields that the course below doesn't have. If the new item were merged into the
    // old one, 2 and 4 would survive instead of the defaults '' and -1.
    playRecording({ type: ITEM_TYPE.CLASS_LESSON, id: 1, src: '/media/1', practicalApiType: 2, nextId: 4 })
    await playItem(createCourseRequest(2))
    expect(player.item).toMatchObject({ id: 2, practicalApiType: '', nextId: -1 })
  })

  test('an item gets default values for the fields that the server leaves empty', async () => {
    // `lastOne` and `nextOne` become `prevId` and `nextId`. Both 0 and null mean that there is no
    // neighbour, which the player stores as -1.
    server.getItem = (fields) => createItemData(fields, { title: null, lastOne: 0, nextOne: null })
    await playItem(createCourseRequest(1))
    expect(player.item).toMatchObject({ title: '', prevId: -1, nextId: -1 })
  })

  test('an item without a recording is put into the player, but nothing plays', async () => {
    // The first item has a recording and plays, so the checks below prove that the second one
    // stops it and removes its track from the phone.
    await playItem(createCourseRequest(1))
    server.getItem = (fields) => createItemData(fields, { audioAddress: '' })
    await playItem(createCourseRequest(2))
    expect(player.item).toMatchObject({ id: 2, src: '' })
    expect(player.paused).toBe(true)
    expect(phone.isPlaying).toBe(false)
    expect(phone.track).toBeUndefined()
  })

  test('an item is ignored if the user has chosen another one before it arrives', async () => {
    const { respond } = holdItems()
    const firstResult = playItem(createCourseRequest(1))
    const secondResult = playItem(createCourseRequest(2))
    // The answers arrive in reverse order. The one for item 1 comes last and would replace item 2
    // if the player simply took the latest answer.
    respond(2)
    respond(1)
    expect(await firstResult, 'the first item is not put into the player').toBe(false)
    expect(await secondResult, 'the second item is in the player').toBe(true)
    expect(player.item?.id).toBe(2)
  })

  test('an item without access shows no error if the user has chosen another one before it arrives', async () => {
    const { respond } = holdItems()
    // A team course is used because a refused one normally shows a toast, as the tests of failed
    // items below check. Here the refusal belongs to a choice that no longer counts, so it must
    // stay silent.
    const firstResult = playItem({ type: ITEM_TYPE.TEAM_COURSE, id: 1 })
    void playItem(createCourseRequest(2))
    respond(1, { canBuy: false }) // The user has no access to the column.
    expect(await firstResult).toBe(false)
    expect(feedback.toast).toBeUndefined()
  })

  test('an item is ignored if the user has closed the player before it arrives', async () => {
    const { respond } = holdItems()
    const result = playItem(createCourseRequest(3))
    // Closing withdraws the pending choice. Without that, the answer below would fill the closed
    // player again and start the recording.
    closePlayer()
    respond(3)
    expect(await result, 'the item is not put into the player').toBe(false)
    expect(player.item).toBeUndefined()
    expect(phone.isPlaying).toBe(false)
  })

  /** Chooses another item, and acts before the server responds. */
  async function playItemAndMeanwhile(act: () => unknown) {
    // Item 1 has to be loaded before `holdItems`, because its answer would otherwise be held back
    // too and this line would wait forever.
    await playItem(createCourseRequest(1))
    const { respond } = holdItems()
    const result = playItem(createCourseRequest(2))
    // Some actions, such as opening a page, take time. They have to finish before the answer
    // arrives, or the order under test would be lost.
    await act()
    respond(2)
    await result
    expect(player.item?.id).toBe(2)
    // The item gets into the player whether or not it starts, and it must not be left marked as
    // loading.
    expect(player.pendingItem).toBeUndefined()
  }

  test.each([
    { action: 'pauses', act: pause },
    { action: 'opens a page without a mini player', act: () => relaunch(PAGE_WITHOUT_PLAYER) },
  ])('an item doesn’t start if the user $action while it is loading', async ({ act }) => {
    await playItemAndMeanwhile(act)
    expect(player.paused).toBe(true)
    expect(phone.isPlaying).toBe(false)
  })

  test('an item starts if the user pauses and plays again while it is loading', async () => {
    // Both calls come before the answer, so the last one decides: `play` cancels the effect of
    // `pause` on the item that is still loading.
    await playItemAndMeanwhile(() => {
      pause()
      play()
    })
    expect(player.paused).toBe(false)
    expect(phone.isPlaying).toBe(true)
  })

  test('an item that was put into the player without playing is reported only when it starts', async () => {
    // With `start: false` the item is only stored. The phone gets no track and the server no
    // report until `play` is called.
    await playItem(createCourseRequest(1), { start: false })
    expect(player.item?.id).toBe(1)
    expect(player.paused).toBe(true)
    expect(phone.track).toBeUndefined()
    expect(takeReports()).toEqual([])

    play()
    expect(phone.isPlaying).toBe(true)
    // One start counts twice, once for the course under its own id and once for its recording,
    // which has a separate id.
    expect(takeReports()).toEqual([
      { endpoint: 'addPlayCounts', pkId: 1, type: 'course' },
      { endpoint: 'addPlayCounts', pkId: getRecordingId(1), type: 'audio' },
    ])
  })

  test('only the chosen item shows as loading, even if another news entry has the same id', () => {
    // The answer is never released, so the article is still loading when it is checked.
    holdItems()
    const article = { type: ITEM_TYPE.WEEKLY_NEWS, id: 4, resourceType: WEEKLY_NEWS_TYPE.ARTICLE }
    void playItem(article)
    expect(isItemLoading(article)).toBe(true)
    // Type and id are equal here, so only `resourceType` tells the two entries apart.
    expect(isItemLoading({ ...article, resourceType: WEEKLY_NEWS_TYPE.AUDIO })).toBe(false)
  })
})

describe('items that cannot be loaded', () => {
  test.each([
    {
      reason: 'the user’s access to the team column has expired',
      getItem: () => createItemData({ id: 2 }, { canBuy: false }),
      message: '专栏已过期',
    },
    {
      reason: 'the team column has been withdrawn',
      // `canBuy` is true so that the message can only come from `canShelves`.
      getItem: () => createItemData({ id: 2 }, { canBuy: true, canShelves: false }),
      message: '专栏已下架',
    },
    {
      reason: 'there is no connection',
      // A failed request must not make `playItem` throw. Like the two refusals above, it ends with
      // the result false and a toast.
      getItem: () => Promise.reject(new Error('offline')),
      message: '网络异常，请稍后再试!',
    },
  ])('the previous item stays in the player, paused, if $reason', async ({ getItem, message }) => {
    await playItem({ type: ITEM_TYPE.TEAM_COURSE, id: 1 })
    // These 80 seconds haven't been reported yet when the next item fails to load. They are the
    // duration expected at the end.
    playUntil(80)
    server.getItem = getItem
    expect(await playItem({ type: ITEM_TYPE.TEAM_COURSE, id: 2 })).toBe(false)
    expect(player.item?.id).toBe(1)
    expect(player.paused).toBe(true)
    expect(phone.isPlaying).toBe(false)
    expect(feedback.toast?.text).toBe(message)

    // The listening time of the previous item isn't lost.
    clearReports()
    // Closing the player sends the listening time that is still open. The reports were cleared
    // just before, so exactly this one may appear.
    closePlayer()
    expect(takeReports()).toEqual([{ endpoint: 'studyDuration', duration: 80 }])
  })
})

describe('recordings whose address the page knows', () => {
  const ITEM = { type: ITEM_TYPE.CLASS_LESSON, id: 1 }

  // In the first case the addresses are equal and only `contentId` differs; in the second there is
  // no `contentId`, so the address decides. Either difference makes it another recording, and the
  // position goes from 40 back to 0.
  test.each([
    { difference: 'different content', first: { contentId: 7, src: '/a' }, second: { contentId: 8, src: '/a' } },
    { difference: 'a different address', first: { src: '/a' }, second: { src: '/b' } },
  ])(
    'a recording with the same id as the previous one, but $difference, starts from its beginning',
    ({ first, second }) => {
      playRecording({ ...ITEM, ...first })
      playUntil(40)
      playRecording({ ...ITEM, ...second })
      expect(player.position).toBe(0)
      expect(phone.isPlaying).toBe(true)
    },
  )

  // Without a `contentId`, addresses are compared up to the question mark, so `/a?t=1` and
  // `/a?t=2` are the same recording. An equal `contentId` outweighs even a different path, as with
  // `/a` and `/b`.
  test.each([
    { change: 'only the signature in its address has changed', first: { src: '/a?t=1' }, second: { src: '/a?t=2' } },
    {
      change: 'the same content has another address',
      first: { contentId: 7, src: '/a?t=1' },
      second: { contentId: 7, src: '/b?t=2' },
    },
  ])('a recording keeps playing if $change', ({ first, second }) => {
    playRecording({ ...ITEM, ...first })
    playUntil(40)
    playRecording({ ...ITEM, ...second })
    expect(player.position).toBe(40)
    expect(phone.isPlaying).toBe(true)
  })
})

test.each([
  {
    source: 'the page',
    start: () => playRecording({ type: ITEM_TYPE.CLASS_LESSON, id: 1, src: '/a', fetchNewSrc: async () => undefined }),
  },
  { source: 'the server', start: () => playItem(createCourseRequest(1)) },
])(
  'if the phone can’t play a recording and $source has no new address, an error message appears',
  async ({ start }) => {
    await start()
    phone.sendEvent({ type: 'error' })
    feedback.toast = undefined // The error has already shown the same message.
    // Replaced only now, because the first load above needs a working address. From here on, the
    // server answers without one, just as `fetchNewSrc` does in the case of the page.
    server.getItem = (fields) => createItemData(fields, { audioAddress: '' })
    play()
    // `play` doesn't hand back the search for a new address, so the test lets the open promises
    // settle before it looks at the toast.
    await waitForPromises()
    expect(feedback.toast).toMatchObject({ text: '播放失败，请刷新重试' })
    expect(player.paused).toBe(true)
    expect(player.pendingItem).toBeUndefined()
  },
)
