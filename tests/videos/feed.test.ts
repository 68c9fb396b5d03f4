/** What the page with recommended videos and favorites shows after a login has ended. */

import { beforeEach, expect, test, vi } from 'vitest'
import * as videosApi from '@/apis/videos'
import { useFeed } from '@/features/videos/useFeed'
import { back, push, topPage } from '@/navigation'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/videos')
vi.mock('@/services/circleTab') // It would send a request whenever the page is shown.
const { videoCollectionList, getVideoRecommendList } = vi.mocked(videosApi)

/** `runInPage` logs this user in. */
const USER_ID = 1

beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }] })
  getVideoRecommendList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 1, whetherPraise: true }] })
})

/**
 * Covers the feed with another page, such as the login page, and returns to it. Any page will do, so this opens the
 * same path again.
 */
async function visitOtherPage(action = () => {}) {
  await push(topPage.value!.path)
  action()
  await back()
}

test('the feed keeps its videos if the same user logs in again', async () => {
  const feed = await runInPage(() => useFeed())
  await vi.waitFor(() => expect(feed.recommended.rows.value).toHaveLength(1))
  const videos = feed.recommended.rows.value
  endSession('expired')
  await visitOtherPage(() => startSession({ token: 'new', userinfo: { userId: USER_ID } }))
  expect(feed.recommended.rows.value).toBe(videos)
})

test('after a logout, the feed shows the recommended videos again, without the likes of the user', async () => {
  const feed = await runInPage(() => useFeed())
  await feed.selectTab('favorites')
  // For guests, the server's videos have no likes.
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [{ id: 1 }] })
  endSession('logout')
  await visitOtherPage()
  await vi.waitFor(() => expect(feed.recommended.rows.value).toEqual([{ id: 1, key: 1 }]))
  expect(feed.tab.value).toBe('recommended')
})
