/** Videos for unit tests, as the server sends them. */

import type { Mock } from 'vitest'
import type { ShortVideoItem } from '@/apis/records/videos'
import type { videoCollectionList } from '@/apis/videos'

/** The storage key under which the grid of favorites leaves its videos for the pager. */
export const GRID_VIDEOS_KEY = 'collectVideoList'

export const FAVORITES_PER_PAGE = 30

/** Creates videos with the ids 1, 2, 3 … */
export const createVideos = (count: number): ShortVideoItem[] =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1 }))

/** Makes the mocked endpoint return the user's favorites page by page. */
export function mockFavorites(endpoint: Mock<typeof videoCollectionList>, getFavorites: () => ShortVideoItem[]) {
  endpoint.mockImplementation(async (fields) => {
    const end = Number(fields?.currentPage) * FAVORITES_PER_PAGE
    return { videoRecommendPojoList: getFavorites().slice(end - FAVORITES_PER_PAGE, end) }
  })
}
