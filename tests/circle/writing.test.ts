import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import type { CircleDraft } from '@/apis/records/circle'
import { useRefusals, type Place } from '@/features/circle/comments/refusals'
import { useCommenting, type CommentTarget } from '@/features/circle/comments/useCommenting'
import { back, pageBelow, relaunch, type Page } from '@/navigation'
import { useFeed } from '@/pages/circle/useFeed'
import { useReplies } from '@/pages/cycle/commentDetail/useReplies'
import { usePost } from '@/pages/cycle/issueTrends/usePost'
import { useForum } from '@/pages/cycle/sectionDetail/useForum'
import { inBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { pass } from '../support/clock'
import { endSession, startSession } from '@/store/session'
import { onPage } from '../support/onPage'

vi.mock('@/apis/circle')
vi.mock('@/apis/member')
vi.mock('@/navigation', async (original) => {
  const real = await original<typeof import('@/navigation')>()
  return { ...real, back: vi.fn(), pageBelow: vi.fn(), relaunch: vi.fn(real.relaunch) }
})
const api = vi.mocked(circle)
const refusal = (code: number) => new RequestError('不行', { code, told: true })
const OFFLINE = new RequestError('网络异常')

async function opened<T>(setup: () => T) {
  const made = await onPage(setup)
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

describe('the comment box', () => {
  const sent = vi.fn()
  const toPost: CommentTarget = { postId: 1, forumId: 2, placeholder: '', sent }
  const toComment = { ...toPost, reply: { type: 1, commentId: 5, replyId: 5, toUserId: 9 } }
  const box = (muted = false) => opened(() => useCommenting({ toldOfRow: () => {} }, () => muted))

  test('keeps a text that was refused, for its own target, until it is taken', async () => {
    const { open, close, writer, sheet } = await box()
    const { text, submit } = writer
    await open(toPost)
    text.value = ' 写了很久 '
    api.postComment.mockRejectedValueOnce(refusal(1))
    await submit()
    expect([sheet.value.show, text.value, sent.mock.calls]).toEqual([true, ' 写了很久 ', []])
    close()
    await open(toComment)
    expect(text.value).toBe('')

    await open(toPost)
    expect(text.value).toBe(' 写了很久 ')
    api.postComment.mockResolvedValue(true)
    await Promise.all([submit(), submit()])
    expect(sent.mock.calls).toEqual([['写了很久']])
    await open(toPost)
    expect(text.value).toBe('')
  })

  test.each([
    ['an empty box', '', '加微信', true],
    ['the same text', '加微信', '加微信', true],
    ['the same text, from before the server dropped its emoji', '加微信😀', '加微信😀', true],
    ['another text', '改过了', '改过了', false],
  ])('a late draft with refused words meets %s', async (_, typed, stands, marked) => {
    const { open, writer } = await box()
    const { text, refused } = writer
    let arrive!: (draft: CircleDraft) => void
    api.getPostCommentDraft.mockReturnValue(new Promise((done) => (arrive = done)))
    await open(toPost)
    text.value = typed
    arrive({ content: '加微信', sensitiveWord: ['加微信'] })
    await pass()
    expect([text.value, Boolean(refused.value)]).toEqual([stands, marked])
  })

  test('stays shut for a muted member, before the blacklist is asked', async () => {
    const { open, sheet } = await box(true)
    await open(toPost)
    expect([sheet.value.show, feedback.toast?.text]).toEqual([false, '您已被禁言'])
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
  })
})

test('of three quick likes none is dropped', async () => {
  const list = [7, 8, 9].map((replyId) => ({ replyId, fromUserId: 3, isPraise: false }))
  api.commentDetail.mockResolvedValue({ commentId: 5, userId: 2, list } as never)
  api.commentLike.mockResolvedValue(true)
  const { replies, ofReply } = await opened(() => useReplies(() => {}))
  const rows = replies.rows.value
  await Promise.all([...rows, rows[0]].map((row) => ofReply.like(row)))
  expect(api.commentLike.mock.calls.map(([fields]) => fields?.replyId)).toEqual([7, 8, 9])
  expect(replies.rows.value.every(({ isPraise }) => isPraise)).toBe(true)
})

const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
test.each<[Place, 'ofRow' | 'ofPage', number, { backs?: number; reloads?: number; relaunches?: number }, string?]>([
  ['post', 'ofRow', 30002, { relaunches: 1 }],
  ['post', 'ofPage', 30003, { backs: 1 }],
  ['post', 'ofRow', 30004, { reloads: 1 }],
  ['post', 'ofRow', 30005, {}],
  ['replies', 'ofPage', 30003, { backs: 2 }, POST_PAGE],
  ['replies', 'ofPage', 30003, { backs: 1 }, MESSAGES],
  ['replies', 'ofRow', 30004, { backs: 1 }],
  ['replies', 'ofRow', 30005, { reloads: 1 }],
  ['replies', 'ofPage', 30005, {}],
])('on the page of a %s, a call %s that gets %s leads to %o', async (place, about, code, expected, path) => {
  vi.mocked(pageBelow).mockReturnValue({ path } as Page)
  const reload = vi.fn()
  const refusals = await opened(() => useRefusals(place, { failure: shallowRef(), reload }))
  await expect(refusals[about](Promise.reject(refusal(code)))).rejects.toThrow()
  await pass(1500)
  expect({
    backs: vi.mocked(back).mock.calls.reduce((sum, [levels = 1]) => sum + levels, 0),
    reloads: reload.mock.calls.length,
    relaunches: vi.mocked(relaunch).mock.calls.length,
  }).toEqual({ backs: 0, reloads: 0, relaunches: 0, ...expected })
})

test.each([
  ['a refused first load', refusal(30002), false, 1],
  ['the code that says stay', refusal(200003), false, 0],
  ['a lost network', OFFLINE, false, 0],
  ['a refused later load', refusal(1), true, 0],
])('a forum is left after %s only where it is gone', async (_, error, loaded, backs) => {
  api.getForumPostsList.mockReturnValueOnce(
    loaded ? Promise.resolve({ circlePostVoList: [], circleForumInfoVo: {} }) : new Promise(() => {}),
  )
  const { posts } = await opened(useForum)
  api.getForumPostsList.mockRejectedValue(error)
  await posts.reload()
  await pass(1500)
  expect(back).toHaveBeenCalledTimes(backs)
})

test('the strip of forums is asked for again with the first posts', async () => {
  api.getNewestPostsList.mockResolvedValue({ circlePostVoList: [] })
  api.getLearningCircleForumList.mockResolvedValueOnce([]).mockResolvedValue([{ id: 1, forumId: 1 }])
  const { posts, forums } = await opened(useFeed)
  await posts.reload({ toTop: true })
  await pass()
  expect(forums.value).toMatchObject([{ forumId: 1 }])
})

test('the writer: a refusal marks the words and keeps the text, and the mended post goes out once', async () => {
  const { editor, forum } = await opened(usePost)
  forum.value = { forumId: 1 }
  editor.text.value = '一\n加微信'
  api.saveLearningCircle.mockRejectedValueOnce(refusal(370042))
  api.getLearningCircleDraft.mockResolvedValue({ content: '一\r\n加微信', sensitiveWord: ['加微信'] })
  await editor.submit()
  editor.text.value = '一\n二'
  await pass(500)
  expect([editor.text.value, editor.refused.value?.words, feedback.covers]).toEqual(['一\n二', ['加微信'], []])

  await editor.submit()
  await editor.submit()
  expect(api.saveLearningCircle.mock.calls.map(([fields]) => fields)).toEqual([
    { state: true, forumId: 1, content: '一\r\n加微信' },
    { state: true, forumId: 1, content: '一\r\n二' },
  ])
})

test('a photo that is not ready yet stays when the post without it turns out to have arrived', async () => {
  const { editor, forum } = await opened(usePost)
  forum.value = { forumId: 1 }
  editor.text.value = '你好'
  api.saveLearningCircle.mockRejectedValue(new RequestError('', { lost: true }))
  await editor.submit()
  api.getHomeworkPostList.mockResolvedValue({ circlePostVoList: [{ postId: 4, postContent: '你好' }] } as never)
  const photo = { key: 1, prepare: () => new Promise<never>(() => {}) }
  await inBackground(async () => void (editor.pictures.places.value = [photo]))
  await pass()
  expect([feedback.toast?.text, editor.pictures.places.value]).toEqual(['上一次已经发布成功', [photo]])
})

test('a draft is saved once, and who writes on after saving is not taken away', async () => {
  const { editor, saveDraft } = await opened(usePost)
  editor.text.value = '写到一半'
  await saveDraft()
  await saveDraft()
  editor.text.value = '写到一半，又想起一句'
  await pass(1000)
  expect(api.saveLearningCircle).toHaveBeenCalledOnce()
  expect(relaunch).not.toHaveBeenCalled()

  await saveDraft()
  await pass(1000)
  // Nothing lies below this page, so its way out is the home tab.
  expect(relaunch).toHaveBeenCalledOnce()
})

test('a forum that a guest opened shows the member’s own follow after the login', async () => {
  api.getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention: 0 } })
  const { following } = await opened(useForum)
  endSession('logout')
  await pass()
  api.getForumPostsList.mockResolvedValue({ circlePostVoList: [], circleForumInfoVo: { isAttention: 1 } })
  startSession({ token: 'again', userinfo: { userId: 1 } })
  await pass()
  expect(following.value).toBe(true)
})
