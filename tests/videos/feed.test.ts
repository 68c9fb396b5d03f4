/** What the page with recommended videos and favorites shows after a logout, or after the login has expired. */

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

const LIKED_VIDEO = { id: 1, whetherPraise: true }

/** The same video, as the server sends it to a guest. */
const VIDEO_WITHOUT_LIKE = { id: 1 }

beforeEach(() => {
  videoCollectionList.mockReset().mockResolvedValue({ videoRecommendPojoList: [{ id: 99 }] })
  getVideoRecommendList.mockReset().mockResolvedValue({ videoRecommendPojoList: [LIKED_VIDEO] })
})

/** Covers the feed, as the login page does. Any page will do, so this opens the same path again. */
const openOtherPage = () => push(topPage.value!.path)

test('the feed keeps its videos if the same user logs in again', async () => {
  const feed = await runInPage(() => useFeed())
  await vi.waitFor(() => expect(feed.recommended.rows.value).toHaveLength(1))
  const videos = feed.recommended.rows.value
  endSession('expired')
  await openOtherPage()
  startSession({ token: 'new', userinfo: { userId: USER_ID } })
  await back()
  expect(feed.recommended.rows.value).toBe(videos)
})

test('after a logout, the feed shows the recommended videos again, without the likes of the user', async () => {
  const feed = await runInPage(() => useFeed())
  await feed.selectTab('favorites')
  getVideoRecommendList.mockResolvedValue({ videoRecommendPojoList: [VIDEO_WITHOUT_LIKE] })
  endSession('logout')
  await openOtherPage()
  await back()
  await vi.waitFor(() => expect(feed.recommended.rows.value).toMatchObject([VIDEO_WITHOUT_LIKE]))
  expect(feed.recommended.rows.value[0].whetherPraise).toBeUndefined()
  expect(feed.tab.value).toBe('recommended')
})
