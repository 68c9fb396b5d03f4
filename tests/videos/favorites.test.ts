/** The pager for the user's favorites, which opens from the grid of favorites. */

import { beforeEach, expect, test, vi } from 'vitest'
import { CLASS_HIGHLIGHTS_VIDEO_TYPE, type ShortVideoPage } from '@/apis/records/videos'
import * as videosApi from '@/apis/videos'
import { usePagerFavorites } from '@/features/videos/favorites'
import { PAGER_FEATURES } from '@/features/videos/pager/features'
import { useReactions } from '@/features/videos/pager/useReactions'
import { LINK_TO_VIDEO_TAB } from '@/features/videos/sharing'
import { storage } from '@/platform/storage'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { createVideos, FAVORITES_PER_PAGE, GRID_VIDEOS_KEY, mockFavorites } from './videoRecords'

vi.mock('@/apis/videos')
vi.mock('@/store/gate', async (importOriginal) => {
  const gate = await importOriginal<typeof import('@/store/gate')>()
  return { ...gate, requireLoginAndPhoneNumber: () => true }
})
const { videoCollectionList } = vi.mocked(videosApi)

beforeEach(() => {
  // Each page of the server has one video.
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }], auth: 1 })
})

test.each([
  // The grid has loaded two pages, of which the second had only ten videos.
  { gridVideos: 'forty videos', stored: createVideos(40), requestedPage: 3, expectedCount: 40 + 1 },
  { gridVideos: 'no videos', stored: undefined, requestedPage: 1, expectedCount: 1 },
  { gridVideos: 'an invalid list', stored: [{ id: 1 }, null], requestedPage: 1, expectedCount: 1 },
])('after $gridVideos from the grid, the pager requests page $requestedPage', async (testCase) => {
  const { stored, requestedPage, expectedCount } = testCase
  storage.set(GRID_VIDEOS_KEY, stored)
  const filter = { videoType: CLASS_HIGHLIGHTS_VIDEO_TYPE, code: 2 }
  const list = await runInPage(() => usePagerFavorites(filter))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(expectedCount))
  const requests = videoCollectionList.mock.calls.map(([fields]) => fields)
  expect(requests).toEqual([{ ...filter, currentPage: requestedPage, pageSize: FAVORITES_PER_PAGE }])
  // The response of the server contains `auth: 1`.
  expect(list.canOpenSelfCheck()).toBe(true)
  // The next pager must not take over the same videos.
  expect(storage.get(GRID_VIDEOS_KEY)).toBeUndefined()
})

test('a late response to an outdated request does not take away the permission for the self-check', async () => {
  const outdatedResponse = createDeferred<ShortVideoPage>()
  videoCollectionList.mockReturnValueOnce(outdatedResponse.promise)
  const list = await runInPage(() => usePagerFavorites({}))
  await list.reload()
  expect(list.canOpenSelfCheck()).toBe(true)
  outdatedResponse.resolve({ auth: 0 })
  await waitForPromises()
  expect(list.canOpenSelfCheck()).toBe(true)
})

test('after the user has removed a favorite, the next page skips no video', async () => {
  const FAVORITE_COUNT = 70
  const serverFavorites = createVideos(FAVORITE_COUNT).map((video) => ({ ...video, whetherCollection: true }))
  mockFavorites(videoCollectionList, () => serverFavorites)
  const list = await runInPage(() => usePagerFavorites({}))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(FAVORITES_PER_PAGE))

  const { toggleFavorite } = useReactions({
    list,
    features: PAGER_FEATURES.favorites,
    contentType: 'video',
    linkTarget: LINK_TO_VIDEO_TAB,
  })
  toggleFavorite(list.rows.value[0])
  serverFavorites.shift() // The server removes it, too, so that all later favorites move up.
  const MORE_THAN_ALL_PAGES = 6
  for (let page = 0; page < MORE_THAN_ALL_PAGES; page++) await list.loadMore()
  // The removed favorite stays on screen, and all others have been loaded.
  expect(list.rows.value).toHaveLength(FAVORITE_COUNT)
})
