/** Which video the pager of favorites shows after a login. */

import { expect, test, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import type { ShortVideoItem } from '@/apis/records/videos'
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

/** A video on the first page of the favorites, which the pager takes over from the grid. */
const INITIAL_VIDEO_ID = 27

/** A video on the second page, which the pager loads itself. */
const CURRENT_VIDEO_ID = 50
const LOADED_VIDEO_COUNT = 2 * FAVORITES_PER_PAGE

const logIn = (userId: number) => startSession({ token: `token-${userId}`, userinfo: { userId } })

/**
 * Opens the pager at one favorite, and moves on to another. `getFavorites` is called for each request, so that a test
 * can change the favorites.
 */
async function openPager(getFavorites: () => ShortVideoItem[]) {
  mockFavorites(videoCollectionList, getFavorites)
  storage.set(GRID_VIDEOS_KEY, getFavorites().slice(0, FAVORITES_PER_PAGE))
  const pager = shallowRef<InstanceType<typeof VideoPager>>()
  let list!: VideoList
  await runInPage(
    () => {
      list = usePagerFavorites({})
    },
    {
      component: () =>
        h(VideoPager, {
          ref: pager,
          list,
          features: PAGER_FEATURES.favorites,
          contentType: 'video',
          initialVideoId: INITIAL_VIDEO_ID,
        }),
    },
  )
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(LOADED_VIDEO_COUNT))
  pressArrowDown(CURRENT_VIDEO_ID - INITIAL_VIDEO_ID)
  return { list, getCurrentVideoId: () => pager.value!.getCurrentVideo()?.id }
}

function pressArrowDown(times: number) {
  const pagerElement = document.querySelector('.pager')!
  for (let count = 0; count < times; count++) {
    pagerElement.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))
  }
}

test('the pager keeps its video and the likes when the same user logs in again', async () => {
  const favorites = createVideos(70)
  const { list, getCurrentVideoId } = await openPager(() => favorites)
  // The video comes from the grid, whose copy in the phone's storage doesn't contain the like.
  list.updateRow(INITIAL_VIDEO_ID, { whetherPraise: true })

  // The login expires while the user is watching.
  videoCollectionList.mockRejectedValueOnce(new RequestError('', 'loginExpired', { code: 403 }))
  await list.loadMore()
  endSession('expired')
  await nextTick() // Lets the list notice that nobody is logged in.
  logIn(USER_ID)
  await vi.waitFor(() => {
    expect(list.error.value).toBeUndefined()
    expect(list.isFetching.value).toBe(false)
  })
  expect(list.rows.value).toHaveLength(LOADED_VIDEO_COUNT)
  expect(getCurrentVideoId()).toBe(CURRENT_VIDEO_ID)
  expect(list.rows.value.find(({ id }) => id === INITIAL_VIDEO_ID)?.whetherPraise).toBe(true)
})

test('if the next user has fewer favorites, the pager moves to the last one', async () => {
  let favorites = createVideos(70)
  const { list, getCurrentVideoId } = await openPager(() => favorites)
  favorites = [{ id: 101 }, { id: 102 }]
  logIn(OTHER_USER_ID)
  await vi.waitFor(() => expect(list.rows.value.map(({ id }) => id)).toEqual([101, 102]))
  expect(getCurrentVideoId()).toBe(102)
})
