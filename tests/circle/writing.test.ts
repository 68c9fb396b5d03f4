import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import type { CircleDraft } from '@/apis/records/circle'
import { useContentErrors, type ContentPage } from '@/features/circle/comments/useContentErrors'
import { useCommentSheet, type CommentSubject } from '@/features/circle/comments/useCommentSheet'
import { back, getPageBelow, relaunch, type Page } from '@/navigation'
import { useFeed } from '@/pages/circle/useFeed'
import { useComment } from '@/pages/cycle/commentDetail/useComment'
import { useCommentControls } from '@/pages/cycle/commentDetail/useCommentControls'
import { useNewPost } from '@/pages/cycle/issueTrends/useNewPost'
import { useForum } from '@/pages/cycle/sectionDetail/useForum'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { endSession, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/apis/member')
vi.mock('@/navigation', async (original) => {
  const real = await original<typeof import('@/navigation')>()
  return { ...real, back: vi.fn(), getPageBelow: vi.fn(), relaunch: vi.fn(real.relaunch) }
})
const api = vi.mocked(circle)
const refusal = (code: number) => new RequestError('不行', 'rejected', { code, isSilent: true })
const OFFLINE = new RequestError('网络异常')

async function opened<T>(setup: () => T) {
  const made = await runInPage(setup)
  vi.useFakeTimers()
  vi.mocked(relaunch).mockClear()
  return made
}

beforeEach(() => {
  vi.resetAllMocks()
  for (const draft of [api.getPostCommentDraft, api.getReplyCommentDraft, api.getLearningCircleDraft])
    draft.mockResolvedValue(null)
})
afterEach(() => {
  vi.useRealTimers()
})

describe('the comment sheet', () => {
  const sent = vi.fn()
  const toPost: CommentSubject = { postId: 1, forumId: 2, placeholder: '', onSent: sent }
  const toComment = { ...toPost, reply: { type: 1, commentId: 5, replyId: 5, toUserId: 9 } }
  const box = (muted = false) => opened(() => useCommentSheet({ handleRowError: () => {} }, () => muted))

  test('keeps a rejected text for its target until the server accepts it', async () => {
    const { openSheet, closeSheet, writer, props } = await box()
    const { text, submit } = writer
    await openSheet(toPost)
    text.value = ' 写了很久 '
    api.postComment.mockRejectedValueOnce(refusal(1))
    await submit()
    expect([props.value.show, text.value, sent.mock.calls]).toEqual([true, ' 写了很久 ', []])
    closeSheet()
    await openSheet(toComment)
    expect(text.value).toBe('')

    await openSheet(toPost)
    expect(text.value).toBe(' 写了很久 ')
    api.postComment.mockResolvedValue(true)
    await Promise.all([submit(), submit()])
    expect(sent.mock.calls).toEqual([['写了很久']])
    await openSheet(toPost)
    expect(text.value).toBe('')
  })

  test.each([
    ['an empty text field', '', '加微信', true],
    ['the same text typed', '加微信', '加微信', true],
    ['the same text typed with emoji, which the server has removed', '加微信��', '加微信��', true],
    ['another text typed', '改过了', '改过了', false],
  ])('a draft with rejected words that loads late, with %s', async (_, typed, stands, marked) => {
    const { openSheet, writer } = await box()
    const { text, rejectedText } = writer
    let arrive!: (draft: CircleDraft) => void
    api.getPostCommentDraft.mockReturnValue(new Promise((done) => (arrive = done)))
    await openSheet(toPost)
    text.value = typed
    arrive({ content: '加微信', sensitiveWord: ['加微信'] })
    await advanceTime()
    expect([text.value, Boolean(rejectedText.value)]).toEqual([stands, marked])
  })

  test('does not open for a muted user, and then the blacklist is not requested', async () => {
    const { openSheet, props } = await box(true)
    await openSheet(toPost)
    expect([props.value.show, feedback.toast?.text]).toEqual([false, '您已被禁言'])
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
  })
})

test('three quick likes of different replies are all sent', async () => {
  const list = [7, 8, 9].map((replyId) => ({ replyId, fromUserId: 3, isPraise: false }))
  api.commentDetail.mockResolvedValue({ commentId: 5, userId: 2, list } as never)
  api.commentLike.mockResolvedValue(true)
  const { replies, likeReply } = await opened(() => {
    const openComment = useComment()
    return { ...openComment, ...useCommentControls(openComment, () => {}) }
  })
  const rows = replies.rows.value
  await Promise.all([...rows, rows[0]].map((row) => likeReply(row)))
  expect(api.commentLike.mock.calls.map(([fields]) => fields?.replyId)).toEqual([7, 8, 9])
  expect(replies.rows.value.every(({ isPraise }) => isPraise)).toBe(true)
})

const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
test.each<
  [
    ContentPage,
    'withRowErrors' | 'withPageErrors',
    number,
    { backs?: number; reloads?: number; relaunches?: number },
    string?,
  ]
>([
  ['post', 'withRowErrors', 30002, { relaunches: 1 }],
  ['post', 'withPageErrors', 30003, { backs: 1 }],
  ['post', 'withRowErrors', 30004, { reloads: 1 }],
  ['post', 'withRowErrors', 30005, {}],
  ['replies', 'withPageErrors', 30003, { backs: 2 }, POST_PAGE],
  ['replies', 'withPageErrors', 30003, { backs: 1 }, MESSAGES],
  ['replies', 'withRowErrors', 30004, { backs: 1 }],
  ['replies', 'withRowErrors', 30005, { reloads: 1 }],
  ['replies', 'withPageErrors', 30005, {}],
])(
  'on the page `%s`, a request in `%s` that is rejected with %s leads to %o',
  async (place, about, code, expected, path) => {
    vi.mocked(getPageBelow).mockReturnValue({ path } as Page)
    const reload = vi.fn()
    const refusals = await opened(() => useContentErrors(place, { error: shallowRef(), reload }))
    await expect(refusals[about](Promise.reject(refusal(code)))).rejects.toThrow()
    await advanceTime(1500)
    expect({
      backs: vi.mocked(back).mock.calls.reduce((sum, [levels = 1]) => sum + levels, 0),
      reloads: reload.mock.calls.length,
      relaunches: vi.mocked(relaunch).mock.calls.length,
    }).toEqual({ backs: 0, reloads: 0, relaunches: 0, ...expected })
  },
)

test.each([
  ['a rejected first request', refusal(30002), false, 1],
  ['the code for a forum that exists', refusal(200003), false, 0],
  ['a network error', OFFLINE, false, 0],
  ['a rejected later request', refusal(1), true, 0],
])('the page of a forum closes after %s only if the forum is gone', async (_, error, loaded, backs) => {
  api.getForumPostsList.mockReturnValueOnce(
    loaded ? Promise.resolve({ circlePostVoList: [], circleForumInfoVo: {} }) : new Promise(() => {}),
  )
  const { posts } = await opened(useForum)
  api.getForumPostsList.mockRejectedValue(error)
  await posts.reload()
  await advanceTime(1500)
  expect(back).toHaveBeenCalledTimes(backs)
})

test('the forums above the posts reload with the first page of posts', async () => {
  api.getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  api.getLearningCircleForumList.mockResolvedValueOnce([]).mockResolvedValue([{ id: 1, forumId: 1 }])
  const { posts, forums } = await opened(useFeed)
  await posts.reload({ scrollToTop: true })
  await advanceTime()
  expect(forums.value).toMatchObject([{ forumId: 1 }])
})

test('a rejected post keeps its text and marks the words, and the corrected post is sent once', async () => {
  const { editor, selectedForum } = await opened(useNewPost)
  selectedForum.value = { forumId: 1 }
  editor.text.value = '一\n加微信'
  api.saveLearningCircle.mockRejectedValueOnce(refusal(370042))
  api.getLearningCircleDraft.mockResolvedValue({ content: '一\r\n加微信', sensitiveWord: ['加微信'] })
  await editor.submit()
  editor.text.value = '一\n二'
  await advanceTime(500)
  expect([editor.text.value, editor.rejectedText.value?.words, feedback.loadingOverlays]).toEqual([
    '一\n二',
    ['加微信'],
    [],
  ])

  await editor.submit()
  await editor.submit()
  expect(api.saveLearningCircle.mock.calls.map(([fields]) => fields)).toEqual([
    { state: true, forumId: 1, content: '一\r\n加微信' },
    { state: true, forumId: 1, content: '一\r\n二' },
  ])
})

test('a photo that is not ready yet stays when the post without it has arrived after all', async () => {
  const { editor, selectedForum } = await opened(useNewPost)
  selectedForum.value = { forumId: 1 }
  editor.text.value = '你好'
  api.saveLearningCircle.mockRejectedValue(new RequestError('', 'responseLost'))
  await editor.submit()
  api.getHomeworkPostList.mockResolvedValue({ circlePostVoList: [{ postId: 4, postContent: '你好' }] } as never)
  const photo = { key: 1, prepare: () => new Promise<never>(() => {}) }
  await withAppInBackground(async () => void (editor.pictures.items.value = [photo]))
  await advanceTime()
  expect([feedback.toast?.text, editor.pictures.items.value]).toEqual(['上一次已经发布成功', [photo]])
})

test('a draft is saved once, and the page stays open if the user goes on writing', async () => {
  const { editor, saveDraft } = await opened(useNewPost)
  editor.text.value = '写到一半'
  await saveDraft()
  await saveDraft()
  editor.text.value = '写到一半，又想起一句'
  await advanceTime(1000)
  expect(api.saveLearningCircle).toHaveBeenCalledOnce()
  expect(relaunch).not.toHaveBeenCalled()

  await saveDraft()
  await advanceTime(1000)
  // Nothing lies below this page, so its way out is the home tab.
  expect(relaunch).toHaveBeenCalledOnce()
})

test('after a guest has logged in, the forum shows whether the user follows it', async () => {
  api.getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention: 0 } })
  const { isFollowing } = await opened(useForum)
  endSession('logout')
  await advanceTime()
  api.getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention: 1 } })
  startSession({ token: 'again', userinfo: { userId: 1 } })
  await advanceTime()
  expect(isFollowing.value).toBe(true)
})
