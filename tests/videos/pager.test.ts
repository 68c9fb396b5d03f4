import { expect, test, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import * as videosApi from '@/apis/videos'
import { usePagerFavorites } from '@/features/videos/favorites'
import { PAGER_FEATURES } from '@/features/videos/pager/features'
import VideoPager from '@/features/videos/pager/VideoPager.vue'
import type { VideoList } from '@/features/videos/video'
import { storage } from '@/platform/storage'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { createVideos, FAVORITES_PER_PAGE, GRID_VIDEOS_KEY, mockFavorites } from './videoRecords'

vi.mock('@/apis/videos')
const { videoCollectionList } = vi.mocked(videosApi)

/** `runInPage` logs this user in. */
const USER_ID = 1
const OTHER_USER_ID = 2
const INITIAL_VIDEO_ID = 27
const CURRENT_VIDEO_ID = 50
const LOADED_VIDEO_COUNT = 2 * FAVORITES_PER_PAGE

const logIn = (userId: number) => startSession({ token: `token-${userId}`, userinfo: { userId } })

/**
 * Opens the pager at the 27th favorite, and moves on to the 50th. The pager takes over the first page from the grid,
 * and loads the second one itself.
 */
async function openPager(getFavorites: () => ReturnType<typeof createVideos>) {
  mockFavorites(videoCollectionList, getFavorites)
  storage.set(GRID_VIDEOS_KEY, getFavorites().slice(0, FAVORITES_PER_PAGE))
  const pager = shallowRef<InstanceType<typeof VideoPager>>()
  const createdList = shallowRef<VideoList>()
  const list = await runInPage(
    () => {
      createdList.value = usePagerFavorites({})
      return createdList.value
    },
    {
      component: () =>
        h(VideoPager, {
          ref: pager,
          list: createdList.value!,
          features: PAGER_FEATURES.favorites,
          contentType: 'video',
          initialVideoId: INITIAL_VIDEO_ID,
        }),
    },
  )
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(LOADED_VIDEO_COUNT))
  const pagerElement = document.querySelector('.pager')!
  for (let id = INITIAL_VIDEO_ID; id < CURRENT_VIDEO_ID; id++) {
    pagerElement.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))
  }
  return { list, getCurrentVideoId: () => pager.value!.getCurrentVideo()?.id }
}

test('the pager stays at its video when the same user logs in again', async () => {
  const favorites = createVideos(70)
  const { list, getCurrentVideoId } = await openPager(() => favorites)

  // The login expires while the user is watching.
  videoCollectionList.mockRejectedValueOnce(new RequestError('', 'loginExpired', { code: 403 }))
  await list.loadMore()
  endSession('expired')
  await nextTick() // The list notices that nobody is logged in.
  logIn(USER_ID)
  await vi.waitFor(() => {
    expect(list.error.value).toBeUndefined()
    expect(list.isFetching.value).toBe(false)
  })
  expect(list.rows.value).toHaveLength(LOADED_VIDEO_COUNT)
  expect(getCurrentVideoId()).toBe(CURRENT_VIDEO_ID)
})

test('after another user has logged in, the pager shows the last of their fewer favorites', async () => {
  let favorites = createVideos(70)
  const { list, getCurrentVideoId } = await openPager(() => favorites)
  favorites = [{ id: 101 }, { id: 102 }]
  logIn(OTHER_USER_ID)
  await vi.waitFor(() => expect(list.rows.value.map(({ id }) => id)).toEqual([101, 102]))
  expect(getCurrentVideoId()).toBe(102)
})
