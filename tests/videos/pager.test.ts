import { expect, test, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import * as videosApi from '@/apis/videos'
import { usePagerFavorites } from '@/features/videos/favorites'
import VideoPager from '@/features/videos/pager/VideoPager.vue'
import { pagerVariants, type Video, type VideoList } from '@/features/videos/video'
import { storage } from '@/platform/storage'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { createVideos, mockFavorites } from './videoRecords'

vi.mock('@/apis/videos')
const { videoCollectionList } = vi.mocked(videosApi)

const USER_ID = 1
const OTHER_USER_ID = 2
const INITIAL_VIDEO_ID = 27
const CURRENT_VIDEO_ID = 50

const logIn = (userId: number) => startSession({ token: `token-${userId}`, userinfo: { userId } })

/** Opens the pager with 60 of the 70 favorites, and swipes from the 27th to the 50th. */
async function openPager(getFavorites: () => ReturnType<typeof createVideos>) {
  mockFavorites(videoCollectionList, getFavorites)
  storage.set('collectVideoList', getFavorites().slice(0, 30))
  const pager = shallowRef<{ getCurrentVideo(): Video | undefined }>()
  let list!: VideoList
  await runInPage(() => (list = usePagerFavorites({})), {
    component: () =>
      h(VideoPager, {
        ref: pager,
        list,
        features: pagerVariants.favorites,
        contentType: 'video',
        initialVideoId: INITIAL_VIDEO_ID,
      }),
  })
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(60))
  const pagerElement = document.querySelector('.pager')!
  for (let id = INITIAL_VIDEO_ID; id < CURRENT_VIDEO_ID; id++) {
    pagerElement.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))
  }
  return { list, getCurrentVideoId: () => pager.value!.getCurrentVideo()?.id }
}

test('the pager stays at its video when the same user logs in again, and then shows the videos of another user', async () => {
  let favorites = createVideos(70)
  const { list, getCurrentVideoId } = await openPager(() => favorites)

  videoCollectionList.mockRejectedValueOnce(new RequestError('', 'loginExpired', { code: 403 }))
  await list.loadMore()
  endSession('expired')
  await nextTick()
  logIn(USER_ID)
  await vi.waitFor(() => {
    expect(list.error.value).toBeUndefined()
    expect(list.isFetching.value).toBe(false)
  })
  expect(list.rows.value).toHaveLength(60)
  expect(getCurrentVideoId()).toBe(CURRENT_VIDEO_ID)

  favorites = [{ id: 101 }, { id: 102 }]
  logIn(OTHER_USER_ID)
  await vi.waitFor(() => expect(list.rows.value.map(({ id }) => id)).toEqual([101, 102]))
  // The list is shorter now, so the pager stays at its last video.
  expect(getCurrentVideoId()).toBe(102)
})
