import { beforeEach, expect, test, vi } from 'vitest'
import { CLASS_HIGHLIGHTS_VIDEO_TYPE } from '@/apis/records/videos'
import * as videosApi from '@/apis/videos'
import { usePagerFavorites } from '@/features/videos/favorites'
import { useReactions } from '@/features/videos/pager/useReactions'
import { VIDEO_TAB_ROUTE } from '@/features/videos/sharing'
import { pagerVariants } from '@/features/videos/video'
import { storage } from '@/platform/storage'
import { runInPage } from '../support/runInPage'
import { createVideos, mockFavorites } from './videoRecords'

/** The pager for the user's favorites, which a tap in the grid opens. */

vi.mock('@/apis/videos')
vi.mock('@/store/gate', async (original) => ({ ...(await original<object>()), requireLoginAndPhone: () => true }))
const { videoCollectionList } = vi.mocked(videosApi)

const PAGE_SIZE = 30

beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }], auth: 1 })
})

test.each([
  { gridVideos: 'forty videos', stored: createVideos(40), requestedPage: 3, totalCount: 41 },
  { gridVideos: 'no videos', stored: undefined, requestedPage: 1, totalCount: 1 },
  { gridVideos: 'an invalid list', stored: [{ id: 1 }, null], requestedPage: 1, totalCount: 1 },
])('after $gridVideos from the grid, the pager requests page $requestedPage', async (row) => {
  storage.set('collectVideoList', row.stored)
  const filter = { videoType: CLASS_HIGHLIGHTS_VIDEO_TYPE, code: 2 }
  const list = await runInPage(() => usePagerFavorites(filter))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(row.totalCount))
  const requests = videoCollectionList.mock.calls.map(([fields]) => fields)
  expect(requests).toEqual([{ ...filter, currentPage: row.requestedPage, pageSize: PAGE_SIZE }])
  expect(list.canOpenSelfCheck()).toBe(true)
  expect(storage.get('collectVideoList')).toBeUndefined()
})

test('after the user has removed a favorite, the next page skips no video', async () => {
  const favorites = createVideos(70).map((video) => ({ ...video, whetherCollection: true }))
  mockFavorites(videoCollectionList, () => favorites)
  const list = await runInPage(() => usePagerFavorites({}))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(PAGE_SIZE))

  const { toggleFavorite } = useReactions(list, pagerVariants.favorites, 'video', VIDEO_TAB_ROUTE)
  toggleFavorite(list.rows.value[0])
  favorites.shift()
  while (!list.isComplete.value) await list.loadMore()
  // The removed favorite stays on screen.
  expect(list.rows.value).toHaveLength(70)
})
