import type { Mock } from 'vitest'
import type { ShortVideoItem } from '@/apis/records/videos'
import type { videoCollectionList } from '@/apis/videos'

/** Creates videos with the ids 1, 2, 3 … */
export const createVideos = (count: number): ShortVideoItem[] =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1 }))

/** Makes the mocked endpoint return the user's favorites, 30 a page. */
export function mockFavorites(endpoint: Mock<typeof videoCollectionList>, getFavorites: () => ShortVideoItem[]) {
  const PAGE_SIZE = 30
  endpoint.mockImplementation(async (fields) => {
    const end = Number(fields?.currentPage) * PAGE_SIZE
    return { videoRecommendPojoList: getFavorites().slice(end - PAGE_SIZE, end) }
  })
}
