import { beforeEach, expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import type { Staged } from '@/apis/records/lessons'
import * as study from '@/apis/study'
import { useComments } from '@/features/videos/comments/useComments'
import { useWriter, type Place } from '@/features/videos/comments/useWriter'
import { dismiss, feedback } from '@/platform/feedback'
import { settled } from '../support/clock'
import { onPage } from '../support/onPage'

vi.mock('@/apis/circle')
vi.mock('@/apis/member')
vi.mock('@/apis/study')
const { shortVideoCommentList, newShortVideoReplyList, postComment, postLike, getPostCommentDraft } = vi.mocked(circle)
const { submitLesson, selectHomeworkStaging } = vi.mocked(study)

const LONG = '好'.repeat(100)
const refusal = (code: number) => new RequestError('不行', { code, told: true })

beforeEach(() => {
  vi.resetAllMocks()
  shortVideoCommentList.mockResolvedValue({ banned: true, shortVideoCommentList: [{ commentId: 1, replyTotal: 2 }] })
  selectHomeworkStaging.mockResolvedValue(null)
  getPostCommentDraft.mockResolvedValue(null)
})

async function sheet(barredBy: Place['barredBy'] = 'check') {
  const made = await onPage(() => {
    const comments = useComments(7001)
    return { comments, writer: useWriter({ videoId: 7001, word: 'video', barredBy }, comments) }
  })
  await settled()
  return { ...made, first: made.comments.list.rows.value[0] }
}

test.each<[why: string, text: string, answer: () => Promise<unknown>, says: string]>([
  ['too short without its blanks', ` ${LONG.slice(1)} `, async () => true, '留言不能少于100字'],
  ['without network', LONG, () => Promise.reject(new RequestError('网络异常')), '提交失败'],
  ['answered with nothing', LONG, async () => null, '提交失败'],
  ['refused for its words', LONG, () => Promise.reject(refusal(370042)), '不行'],
])('a comment that is %s stays in its box', async (_, text, answer, says) => {
  const { writer } = await sheet()
  submitLesson.mockImplementation(answer)
  await writer.open()
  writer.text.value = text
  await writer.send()
  expect([feedback.toast?.text, writer.text.value, Boolean(writer.box.value)]).toEqual([says, text, true])
})

test('a late draft fills neither a box that was typed in nor another box', async () => {
  const { writer, first } = await sheet()
  const drafts: Array<(draft: Staged) => void> = []
  selectHomeworkStaging.mockImplementation(() => new Promise((done) => drafts.push(done)))
  const arrive = () => (drafts.pop()!({ homeworkContent: '草稿加微信', sensitiveWord: ['加微信'] }), settled())

  await writer.open()
  writer.text.value = '新写的'
  await arrive()
  expect([writer.text.value, writer.refused.value]).toEqual(['新写的', undefined])

  await writer.open()
  writer.close()
  await writer.open(first)
  await arrive()
  expect(writer.text.value).toBe('')

  await writer.open()
  await arrive()
  expect(writer.refused.value).toEqual({ text: '草稿加微信', words: ['加微信'] })
})

test('a reply goes out once with its draft, and the count follows it', async () => {
  const { writer, comments, first } = await sheet()
  getPostCommentDraft.mockResolvedValue({ commentId: 55, content: '对' })
  newShortVideoReplyList.mockResolvedValue([1, 2, 3].map((replyId) => ({ replyId, commentId: 1 })))
  await writer.open(first)
  await settled()
  await Promise.all([writer.send(), writer.send()])
  await settled()
  expect(postComment.mock.calls).toEqual([[{ postId: 1, content: '对', forumId: 8, commentId: 55, compatibility: 1 }]])
  expect(comments.list.rows.value[0]).toMatchObject({ replyTotal: 3, shortVideoReplyList: { length: 2 } })
})

test('a comment that is gone takes its reply box along, and the last one reloads the list', async () => {
  const { writer, comments, first } = await sheet()
  postComment.mockRejectedValue(refusal(30003))
  postLike.mockRejectedValue(refusal(30003))
  await writer.open(first)
  writer.text.value = '对'
  await writer.send()
  expect(writer.box.value).toBeUndefined()
  await settled()
  await comments.like(first)
  expect(shortVideoCommentList).toHaveBeenCalledTimes(3)
})

test('who may write is asked of the server, but in a class run read off the list', async () => {
  const inRun = await sheet('list')
  const opening = inRun.writer.open()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  dismiss()
  await opening
  expect([inRun.writer.box.value, vi.mocked(writeHomeworkBlacklistCheck).mock.calls]).toEqual([undefined, []])

  const { writer } = await sheet()
  vi.mocked(writeHomeworkBlacklistCheck).mockRejectedValue(new RequestError('网络异常'))
  await writer.open()
  expect([writer.box.value, feedback.toast?.text]).toEqual([undefined, '暂时无法评论，请稍后重试'])
})
