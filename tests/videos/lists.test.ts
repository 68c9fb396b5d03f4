import { beforeEach, expect, test, vi } from 'vitest'
import * as study from '@/apis/study'
import { useHandedFavourites } from '@/features/videos/lists'
import { useFeed } from '@/features/videos/useFeed'
import { storage } from '@/platform/storage'
import { endSession } from '@/store/session'
import { onPage } from '../support/onPage'

vi.mock('@/apis/study')
vi.mock('@/services/launch')
const { videoCollectionList, getVideoRecommendList } = vi.mocked(study)
beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }], auth: 1 })
})

test.each([
  ['forty videos', Array.from({ length: 40 }, (_, i) => ({ id: i + 1 })), 3, 41],
  ['nothing', undefined, 1, 1],
  ['a damaged record', [{ id: 1 }, null], 1, 1],
])("handed %s, the favourites pager goes on with the grid's selection", async (_, handed, currentPage, count) => {
  storage.set('collectVideoList', handed)
  const list = await onPage(() => useHandedFavourites({ videoType: 3, code: 2 }))
  await vi.waitFor(() => expect(list.rows.value).toHaveLength(count))
  expect(videoCollectionList.mock.calls).toEqual([[{ videoType: 3, code: 2, currentPage, pageSize: 30 }]])
  expect([list.mayCheck(), storage.get('collectVideoList')]).toEqual([true, undefined])
})

test('a feed that outlives a log-out leaves the favourites and forgets the likes', async () => {
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1, whetherPraise: true }] })
  const feed = await onPage(() => useFeed())
  await feed.chooseTab('favourites')

  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1 }] })
  endSession('logout')
  await vi.waitFor(() => expect(feed.recommended.rows.value).toEqual([{ id: 1, key: 1 }]))
  expect(feed.tab.value).toBe('recommended')
})
