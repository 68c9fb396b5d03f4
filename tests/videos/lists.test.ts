/*
 * Checks the paged favorites, the pager that shows them and the feed against mocked requests. The
 * favorites continue from the videos in `collectVideoList`, so a test has to store these before it
 * creates the list. Some mocks answer with slices of an array that the test changes between
 * requests, as if the server's data had changed. The later tests end and start sessions to see
 * which rows and which position survive.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import * as study from '@/apis/study'
import { usePagerFavorites } from '@/features/videos/favorites'
import VideoPager from '@/features/videos/pager/VideoPager.vue'
import { useReactions } from '@/features/videos/pager/useReactions'
import { VIDEO_TAB_ROUTE } from '@/features/videos/sharing'
import { useFeed } from '@/features/videos/useFeed'
import { pagerVariants, type Video, type VideoList } from '@/features/videos/video'
import { back, push, topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/study')
vi.mock('@/services/launch')
vi.mock('@/store/gate', async (original) => ({ ...(await original<object>()), requireLoginAndPhone: () => true }))
const { videoCollectionList, getVideoRecommendList } = vi.mocked(study)
// `getVideoRecommendList` isn't reset here, so the test that opens the feed sets its response
// itself.
beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }], auth: 1 })
})

// Forty videos fill one page of 30 and part of a second, so page 3 is next, and its one video
// makes 41. Without a usable list, loading starts at page 1.
test.each([
  ['forty videos', Array.from({ length: 40 }, (_, i) => ({ id: i + 1 })), 3, 41],
  ['nothing', undefined, 1, 1],
  ['a damaged record', [{ id: 1 }, null], 1, 1],
])("handed %s, the favorites pager goes on with the grid's selection", async (_, handed, currentPage, count) => {
  storage.set('collectVideoList', handed)
  const list = await runInPage(() => usePagerFavorites({ videoType: 3, code: 2 }))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(count))
  expect(videoCollectionList.mock.calls).toEqual([[{ videoType: 3, code: 2, currentPage, pageSize: 30 }]])
  expect([list.canOpenSelfCheck(), storage.get('collectVideoList')]).toEqual([true, undefined])
})

test('giving up a favorite in the pager skips none of the later ones', async () => {
  const kept = Array.from({ length: 70 }, (_, i) => ({ id: i + 1, whetherCollection: true }))
  videoCollectionList.mockImplementation(async (fields) => {
    const end = Number(fields?.currentPage) * 30
    return { videoRecommendPojoList: kept.slice(end - 30, end) }
  })
  const list = await runInPage(() => usePagerFavorites({}))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(30))

  useReactions(list, pagerVariants.favorites, 'video', VIDEO_TAB_ROUTE).toggleFavorite(list.rows.value[0])
  // Video 31 moves from index 30 to 29, and so from page 2 to page 1. Requesting only page 2 next
  // would miss it. The expected 70 are the 69 left here and the removed one, which stays in the
  // list.
  kept.shift()
  while (!list.isComplete.value) await list.loadMore()
  expect(list.rows.value).toHaveLength(70)
})

test('the pager stays on its video through a login, and shows another member their own', async () => {
  let kept = Array.from({ length: 70 }, (_, i) => ({ id: i + 1 }))
  videoCollectionList.mockImplementation(async (fields) => {
    const end = Number(fields?.currentPage) * 30
    return { videoRecommendPojoList: kept.slice(end - 30, end) }
  })
  storage.set('collectVideoList', kept.slice(0, 30))
  const pager = shallowRef<{ getCurrentVideo(): Video | undefined }>()
  let list!: VideoList
  await runInPage(() => (list = usePagerFavorites({})), {
    component: () =>
      h(VideoPager, { ref: pager, list, features: pagerVariants.favorites, contentType: 'video', initialVideoId: 27 }),
  })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(60))
  const box = document.querySelector('.pager')!
  // Moves 23 videos on, from 27 to 50, which is on the second page.
  for (let id = 27; id < 50; id++) box.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))

  videoCollectionList.mockRejectedValueOnce(new RequestError('', 'loginExpired', { code: 403 }))
  await list.loadMore()
  const login = (userId: number) => startSession({ token: `of-${userId}`, userinfo: { userId } })
  endSession('expired')
  // Vue runs watchers once per tick by default, so without this pause the logout and the login
  // could pass as a single change.
  await nextTick()
  login(1)
  // This is false only when there is no error and no request is running.
  await vi.waitFor(() => expect(list.error.value ?? list.isFetching.value).toBe(false))
  expect([list.rows.value.length, pager.value!.getCurrentVideo()?.id]).toEqual([60, 50])

  kept = [{ id: 101 }, { id: 102 }]
  login(2)
  await vi.waitFor(() => expect(list.rows.value.map(({ id }) => id)).toEqual([101, 102]))
  // The position of video 50 lies beyond the two new rows, so the pager ends on the last one.
  expect(pager.value!.getCurrentVideo()?.id).toBe(102)
})

test('a feed keeps its place through an expired login, and forgets favorites and likes with the member', async () => {
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1, whetherPraise: true }] })
  const feed = await runInPage(() => useFeed())
  const liked = feed.recommended.rows.value
  // Covers the feed, runs `then` while it is covered, and comes back to it.
  const login = (then: () => void) =>
    push(topPage.value!.path)
      .then(then)
      .then(() => back())

  endSession('expired')
  await login(() => startSession({ token: 'anew', userinfo: { userId: 1 } }))
  // `toBe` compares identity, so an equal but reloaded array would fail.
  expect(feed.recommended.rows.value).toBe(liked)

  await feed.selectTab('favorites')
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1 }] })
  endSession('logout')
  await login(() => {})
  await vi.waitFor(() => expect(feed.recommended.rows.value).toEqual([{ id: 1, key: 1 }]))
  expect(feed.tab.value).toBe('recommended')
})
