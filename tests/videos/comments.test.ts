import { beforeEach, expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import * as study from '@/apis/study'
import { useComments } from '@/features/videos/comments/useComments'
import type { CommentedVideo } from '@/features/videos/comments/commentTargets'
import { useCommentSubmission } from '@/features/videos/comments/useCommentSubmission'
import { dismissTopDialog, feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/apis/member')
vi.mock('@/apis/study')
const { shortVideoCommentList, newShortVideoReplyList, postComment, postLike, getPostCommentDraft } = vi.mocked(circle)
const { submitLesson, selectHomeworkStaging } = vi.mocked(study)

const LONG = '好'.repeat(100)
const refusal = (code: number) => new RequestError('不行', 'rejected', { code, isSilent: true })

beforeEach(() => {
  vi.resetAllMocks()
  shortVideoCommentList.mockResolvedValue({ banned: true, shortVideoCommentList: [{ commentId: 1, replyTotal: 2 }] })
  selectHomeworkStaging.mockResolvedValue(null)
  getPostCommentDraft.mockResolvedValue(null)
})

async function sheet(blacklistSource: CommentedVideo['blacklistSource'] = 'request') {
  const made = await runInPage(() => {
    const comments = useComments(7001)
    return {
      comments,
      writing: useCommentSubmission({ videoId: 7001, contentType: 'video', blacklistSource }, comments),
    }
  })
  await waitForPromises()
  return { ...made, first: made.comments.list.rows.value[0] }
}

test.each<[why: string, text: string, answer: () => Promise<unknown>, says: string]>([
  ['too short without its blanks', ` ${LONG.slice(1)} `, async () => true, '留言不能少于100字'],
  ['refused', LONG, () => Promise.reject(refusal(1)), '提交失败'],
  ['answered with nothing', LONG, async () => null, '网络异常，还没有提交成功，请再试一次'],
])('a comment that is %s stays in its box', async (_, text, answer, says) => {
  const { writing } = await sheet()
  const { writer, commentBox } = writing
  submitLesson.mockImplementation(answer)
  await writing.openForm()
  writer.text.value = text
  await writer.submit()
  expect([feedback.toast?.text, writer.text.value, commentBox.value.show]).toEqual([says, text, true])
})

test('a new comment shows at once: the newest come first then', async () => {
  const { writing, comments } = await sheet()
  submitLesson.mockResolvedValue(true)
  await writing.openForm()
  writing.writer.text.value = LONG
  await writing.writer.submit()
  await waitForPromises()
  expect([comments.sort.value.text, shortVideoCommentList.mock.lastCall?.[0]]).toMatchObject([
    '倒序',
    { sortType: 3, pageNumber: 1 },
  ])
})

test('a reply goes out once with its draft, and the count follows it', async () => {
  const { writing, comments, first } = await sheet()
  getPostCommentDraft.mockResolvedValue({ commentId: 55, content: '对' })
  newShortVideoReplyList.mockResolvedValue([1, 2, 3].map((replyId) => ({ replyId, commentId: 1 })))
  await writing.openForm(first)
  await waitForPromises()
  await Promise.all([writing.writer.submit(), writing.writer.submit()])
  await waitForPromises()
  expect(postComment.mock.calls.map(([fields]) => fields)).toEqual([
    { postId: 1, content: '对', forumId: 8, commentId: 55, compatibility: 1 },
  ])
  expect(comments.list.rows.value[0]).toMatchObject({ replyTotal: 3, shortVideoReplyList: { length: 2 } })
})

test('a comment that is gone leaves the list, and its reply stays to be copied', async () => {
  const { writing, comments, first } = await sheet()
  postComment.mockRejectedValue(refusal(30003))
  await writing.openForm(first)
  writing.writer.text.value = '对'
  await writing.writer.submit()
  await waitForPromises()
  expect([writing.commentBox.value.show, writing.writer.text.value]).toEqual([true, '对'])
  expect(shortVideoCommentList).toHaveBeenCalledTimes(2) // the last one gone, the list loads anew
  postLike.mockRejectedValue(refusal(30003))
  await comments.like(first)
  expect(shortVideoCommentList).toHaveBeenCalledTimes(3)
})

test('of three quick likes none is dropped', async () => {
  shortVideoCommentList.mockResolvedValue({ shortVideoCommentList: [1, 2, 3].map((commentId) => ({ commentId })) })
  const { comments } = await sheet()
  const rows = comments.list.rows.value
  await Promise.all([...rows, rows[0]].map(comments.like))
  expect(postLike.mock.calls.map(([fields]) => fields?.postId)).toEqual([1, 2, 3])
})

test('who may write is asked of the server, but in a class run read off the list', async () => {
  const inRun = await sheet('commentList')
  const opening = inRun.writing.openForm()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  dismissTopDialog()
  await opening
  expect([inRun.writing.commentBox.value.show, vi.mocked(writeHomeworkBlacklistCheck).mock.calls]).toEqual([false, []])

  const { writing } = await sheet()
  vi.mocked(writeHomeworkBlacklistCheck).mockRejectedValue(new RequestError('网络异常'))
  await writing.openForm()
  expect([writing.commentBox.value.show, feedback.toast?.text]).toEqual([false, '暂时无法评论，请稍后重试'])
})
