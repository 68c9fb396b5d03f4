import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as circleApi from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { MESSAGE_READING_MS } from '@/features/circle/messageReadingTime'
import { back } from '@/navigation'
import { useFeed } from '@/pages/circle/useFeed'
import { useComment } from '@/pages/cycle/commentDetail/useComment'
import { useCommentPageActions } from '@/pages/cycle/commentDetail/useCommentPageActions'
import { useForum } from '@/pages/cycle/sectionDetail/useForum'
import { endSession, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/** The lists on the pages of the circle: the feed, the posts of a forum, and the replies to a comment. */

vi.mock('@/apis/circle')
vi.mock('@/navigation', async (importOriginal) => ({
  ...(await importOriginal<typeof import('@/navigation')>()),
  back: vi.fn(),
}))
const api = vi.mocked(circleApi)

beforeEach(() => {
  vi.resetAllMocks()
})
afterEach(() => {
  vi.useRealTimers()
})

async function openPage<T>(setup: () => T): Promise<T> {
  const result = await runInPage(setup)
  vi.useFakeTimers()
  return result
}

test('the forums above the feed reload with the first page of posts', async () => {
  api.getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  api.getLearningCircleForumList.mockResolvedValueOnce([]).mockResolvedValue([{ id: 1, forumId: 1 }])
  const { posts, forums } = await openPage(useFeed)
  await posts.reload({ scrollToTop: true })
  await advanceTime()
  expect(forums.value).toMatchObject([{ forumId: 1 }])
})

test('the feed says that the user follows no forum only if the server says so', async () => {
  api.getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  api.getAttentionPostsList.mockResolvedValue({ circlePostVoList: [] })
  api.getAttentionMainPageForum.mockRejectedValueOnce(new RequestError('网络异常'))
  const { selectTab, posts, followsNoForum } = await openPage(useFeed)
  selectTab('followed')
  await advanceTime()
  expect(followsNoForum.value).toBe(false)

  api.getAttentionMainPageForum.mockResolvedValue({ forumList: [] })
  await posts.reload()
  await advanceTime()
  expect(followsNoForum.value).toBe(true)
})

const reject = (code: number) => new RequestError('不行', 'rejected', { code, isSilent: true })
test.each([
  {
    title: 'closes if the forum is gone',
    error: reject(CIRCLE_ERROR.NOT_FOUND),
    isForumLoaded: false,
    closes: true,
  },
  {
    title: 'stays open if only the posts could not be loaded',
    error: reject(CIRCLE_ERROR.FEED_FAILED),
    isForumLoaded: false,
    closes: false,
  },
  {
    title: 'stays open after a network error',
    error: new RequestError('网络异常'),
    isForumLoaded: false,
    closes: false,
  },
  { title: 'stays open if it already shows the forum', error: reject(1), isForumLoaded: true, closes: false },
])('the page of a forum $title', async ({ error, isForumLoaded, closes }) => {
  const forum = { circlePostVoList: [], circleForumInfoVo: {} }
  api.getForumPostsList.mockReturnValueOnce(isForumLoaded ? Promise.resolve(forum) : new Promise(() => {}))
  const { posts } = await openPage(useForum)
  api.getForumPostsList.mockRejectedValue(error)
  await posts.reload()
  await advanceTime(MESSAGE_READING_MS)
  expect(back).toHaveBeenCalledTimes(closes ? 1 : 0)
})

test('after a guest has logged in, the forum shows whether the user follows it', async () => {
  const respond = (isAttention: 0 | 1) =>
    api.getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention } })
  respond(0)
  const { isFollowing } = await openPage(useForum)
  endSession('logout')
  await advanceTime()
  respond(1)
  startSession({ token: 'again', userinfo: { userId: 1 } })
  await advanceTime()
  expect(isFollowing.value).toBe(true)
})

test('likes of several replies are all sent, even in quick succession, but a double tap counts once', async () => {
  const REPLY_IDS = [7, 8, 9]
  const list = REPLY_IDS.map((replyId) => ({ replyId, fromUserId: 3, isPraise: false }))
  api.commentDetail.mockResolvedValue({ commentId: 5, userId: 2, list } as never)
  api.commentLike.mockResolvedValue(true)
  const { replies, toggleReplyLike } = await openPage(() => {
    const openComment = useComment()
    return { ...openComment, ...useCommentPageActions(openComment, () => {}) }
  })
  const [first, second, third] = replies.rows.value
  await Promise.all([first, second, third, first].map((reply) => toggleReplyLike(reply)))
  expect(api.commentLike.mock.calls.map(([fields]) => fields?.replyId)).toEqual(REPLY_IDS)
  expect(replies.rows.value.every(({ isPraise }) => isPraise)).toBe(true)
})
