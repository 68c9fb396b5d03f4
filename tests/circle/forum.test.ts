/** The forums above the feed, and the page of a single forum. */

import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { back } from '@/navigation'
import { useFeed } from '@/pages/circle/useFeed'
import { useForum } from '@/pages/cycle/sectionDetail/useForum'
import { endSession, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/navigation', async (importOriginal) => ({
  ...(await importOriginal<typeof import('@/navigation')>()),
  back: vi.fn(),
}))
const {
  getAttentionMainPageForum,
  getAttentionPostsList,
  getForumPostsList,
  getHotPostsList,
  getLearningCircleForumList,
  getNewestPostsList,
} = vi.mocked(circleApi)

beforeEach(() => {
  vi.resetAllMocks()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Opens the page with real timers, which `runInPage` needs. The test then continues with fake ones. */
async function openPage<T>(setup: () => T): Promise<T> {
  const result = await runInPage(setup)
  vi.useFakeTimers()
  return result
}

test('the forums above the feed reload together with the posts', async () => {
  getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  getLearningCircleForumList.mockResolvedValueOnce([])
  getLearningCircleForumList.mockResolvedValue([{ id: 1, forumId: 1 }])
  const { posts, forums } = await openPage(useFeed)
  await posts.reload()
  await advanceTime()
  expect(forums.value).toMatchObject([{ forumId: 1 }])
})

test('after a failed request, the feed does not claim that the user follows no forum', async () => {
  getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  getAttentionPostsList.mockResolvedValue({ circlePostVoList: [] })
  getAttentionMainPageForum.mockRejectedValueOnce(new RequestError('网络异常'))
  const { selectTab, posts, followsNoForum } = await openPage(useFeed)
  selectTab('followed')
  await advanceTime()
  expect(followsNoForum.value).toBe(false)

  getAttentionMainPageForum.mockResolvedValue({ forumList: [] })
  await posts.reload()
  await advanceTime()
  expect(followsNoForum.value).toBe(true)
})

test('a guest who logs in stays on the selected tab, whose posts are loaded again', async () => {
  // Only on iPhones can guests select a tab.
  const userAgent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  onTestFinished(() => userAgent.mockRestore())
  getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  getHotPostsList.mockResolvedValue({ circlePostVoList: [] })
  const { selectTab, selectedTab } = await openPage(useFeed)
  endSession('logout')
  await advanceTime()
  selectTab('hot')
  await advanceTime()
  expect(getHotPostsList).toHaveBeenCalledTimes(1)

  startSession({ token: 'new', userinfo: { userId: 1 } })
  await advanceTime()
  expect(selectedTab.value).toBe('hot')
  expect(getHotPostsList).toHaveBeenCalledTimes(2)
})

const SHOWN_FORUM = { circlePostVoList: [], circleForumInfoVo: {} }
const createRejection = (code: number) => new RequestError('不行', 'rejected', { code, needsNoMessage: true })
test.each([
  {
    title: 'closes if the forum is gone',
    error: createRejection(CIRCLE_ERROR.NOT_FOUND),
    isForumLoaded: false,
    closesPage: true,
  },
  {
    title: 'stays open if it already shows the forum that is gone',
    error: createRejection(CIRCLE_ERROR.NOT_FOUND),
    isForumLoaded: true,
    closesPage: false,
  },
  {
    title: 'stays open if only the posts could not be loaded',
    error: createRejection(CIRCLE_ERROR.FEED_FAILED),
    isForumLoaded: false,
    closesPage: false,
  },
  {
    title: 'stays open after a network error',
    error: new RequestError('网络异常'),
    isForumLoaded: false,
    closesPage: false,
  },
])('the page of a forum $title', async ({ error, isForumLoaded, closesPage }) => {
  // Without a response to the first request, the page shows no forum yet.
  const unansweredRequest = new Promise<never>(() => {})
  getForumPostsList.mockReturnValueOnce(isForumLoaded ? Promise.resolve(SHOWN_FORUM) : unansweredRequest)
  const { posts } = await openPage(useForum)
  getForumPostsList.mockRejectedValue(error)
  await posts.reload()
  await advanceTime(MESSAGE_READING_MS) // The page stays open until the user has read the message.
  expect(back).toHaveBeenCalledTimes(closesPage ? 1 : 0)
})

test('when the user logs out and in again, the forum shows whether they follow it', async () => {
  const mockForum = (isAttention: 0 | 1) =>
    getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention } })
  mockForum(0)
  const { isFollowing } = await openPage(useForum)
  endSession('logout')
  await advanceTime()
  mockForum(1)
  startSession({ token: 'again', userinfo: { userId: 1 } })
  await advanceTime()
  expect(isFollowing.value).toBe(true)
})
