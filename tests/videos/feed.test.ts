import { beforeEach, expect, test, vi } from 'vitest'
import * as videosApi from '@/apis/videos'
import { useFeed } from '@/features/videos/useFeed'
import { back, push, topPage } from '@/navigation'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'

/** The page with the recommended videos and the user's favorites. */

vi.mock('@/apis/videos')
vi.mock('@/services/circleTab')
const { videoCollectionList, getVideoRecommendList } = vi.mocked(videosApi)

beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }], auth: 1 })
  getVideoRecommendList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 1, whetherPraise: true }] })
})

/** Opens another page on top of the feed, such as the login, and returns. */
async function visitOtherPage(action = () => {}) {
  await push(topPage.value!.path)
  action()
  await back()
}

test('the feed keeps its videos if the same user logs in again', async () => {
  const feed = await runInPage(() => useFeed())
  const videos = feed.recommended.rows.value
  endSession('expired')
  await visitOtherPage(() => startSession({ token: 'new', userinfo: { userId: 1 } }))
  expect(feed.recommended.rows.value).toBe(videos)
})

test('after a logout, the feed returns to the recommended videos and loads them without the likes', async () => {
  const feed = await runInPage(() => useFeed())
  await feed.selectTab('favorites')
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1 }] })
  endSession('logout')
  await visitOtherPage()
  await vi.waitFor(() => expect(feed.recommended.rows.value).toEqual([{ id: 1, key: 1 }]))
  expect(feed.tab.value).toBe('recommended')
})
