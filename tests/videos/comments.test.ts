import { beforeEach, expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import * as lessons from '@/apis/lessons'
import { CIRCLE_ERROR, FORUM_ID } from '@/apis/records/circle'
import { COMMENT_SORT } from '@/apis/records/videos'
import * as videos from '@/apis/videos'
import type { CommentedVideo } from '@/features/videos/comments/commentTargets'
import { useComments } from '@/features/videos/comments/useComments'
import { useCommentForm } from '@/features/videos/comments/useCommentForm'
import { dismissCurrentDialog, feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle')
vi.mock('@/apis/lessons')
vi.mock('@/apis/videos')
const { postComment, postLike, getPostCommentDraft, writeHomeworkBlacklistCheck } = vi.mocked(circle)
const { shortVideoCommentList, newShortVideoReplyList } = vi.mocked(videos)
const { submitLesson, selectHomeworkStaging } = vi.mocked(lessons)

const VIDEO_ID = 7001
/** The only comment on the video. It has two replies. */
const COMMENT_ID = 1
/** Has exactly the minimum length. */
const LONG_TEXT = '好'.repeat(100)

const createRejection = (code: number) => new RequestError('不行', 'rejected', { code, isSilent: true })

beforeEach(() => {
  vi.resetAllMocks()
  shortVideoCommentList.mockResolvedValue({
    banned: true,
    shortVideoCommentList: [{ commentId: COMMENT_ID, replyTotal: 2 }],
  })
  selectHomeworkStaging.mockResolvedValue(null)
  getPostCommentDraft.mockResolvedValue(null)
})

/** Opens the comments on a video, with the form for new ones. */
async function openComments(blacklistSource: CommentedVideo['blacklistSource'] = 'request') {
  const { comments, commentForm } = await runInPage(() => {
    const comments = useComments(VIDEO_ID)
    const commentForm = useCommentForm({ videoId: VIDEO_ID, contentType: 'video', blacklistSource }, comments)
    return { comments, commentForm }
  })
  await waitForPromises()
  const isFormOpen = () => commentForm.commentBox.value.show
  return { comments, ...commentForm, isFormOpen, firstComment: comments.list.rows.value[0] }
}

test.each([
  {
    problem: 'it is too short without its outer spaces',
    text: ` ${LONG_TEXT.slice(1)} `,
    respond: async () => true,
    message: '留言不能少于100字',
  },
  {
    problem: 'the server rejects it',
    text: LONG_TEXT,
    respond: () => Promise.reject(createRejection(1)),
    message: '提交失败',
  },
  {
    problem: 'the server responds without data',
    text: LONG_TEXT,
    respond: async () => null,
    message: '网络异常，还没有提交成功，请再试一次',
  },
])('a comment stays in the form if $problem', async ({ text, respond, message }) => {
  const { submission, openForm, isFormOpen } = await openComments()
  submitLesson.mockImplementation(respond)
  await openForm()
  submission.text.value = text
  await submission.submit()
  expect(feedback.toast?.text).toBe(message)
  expect(submission.text.value).toBe(text)
  expect(isFormOpen()).toBe(true)
})

test('after a new comment, the list is sorted by date, so that the comment is the first one', async () => {
  const { comments, submission, openForm } = await openComments()
  submitLesson.mockResolvedValue(true)
  await openForm()
  submission.text.value = LONG_TEXT
  await submission.submit()
  await waitForPromises()
  expect(comments.sort.value.text).toBe('倒序')
  const latestRequest = shortVideoCommentList.mock.lastCall?.[0]
  expect(latestRequest).toMatchObject({ sortType: COMMENT_SORT.NEWEST_FIRST, pageNumber: 1 })
})

test('a reply is sent once, as the draft that the server has stored, and the replies are updated', async () => {
  const { comments, submission, openForm, firstComment } = await openComments()
  const DRAFT_ID = 55
  getPostCommentDraft.mockResolvedValue({ commentId: DRAFT_ID, content: '对' })
  newShortVideoReplyList.mockResolvedValue([1, 2, 3].map((replyId) => ({ replyId, commentId: COMMENT_ID })))
  await openForm(firstComment)
  await waitForPromises()
  await Promise.all([submission.submit(), submission.submit()])
  await waitForPromises()
  const sentReplies = postComment.mock.calls.map(([fields]) => fields)
  expect(sentReplies).toEqual([
    { postId: COMMENT_ID, content: '对', forumId: FORUM_ID.HOMEWORK, commentId: DRAFT_ID, compatibility: 1 },
  ])
  expect(comments.list.rows.value[0]).toMatchObject({ replyTotal: 3, shortVideoReplyList: { length: 2 } })
})

test('if the comment was deleted meanwhile, the reply stays in the form and the list is reloaded', async () => {
  const { submission, openForm, isFormOpen, firstComment } = await openComments()
  postComment.mockRejectedValue(createRejection(CIRCLE_ERROR.POST_GONE))
  await openForm(firstComment)
  submission.text.value = '对'
  await submission.submit()
  await waitForPromises()
  expect(isFormOpen()).toBe(true)
  expect(submission.text.value).toBe('对')
  expect(shortVideoCommentList).toHaveBeenCalledTimes(2)
})

test('a like for a comment that was deleted meanwhile reloads the list', async () => {
  const { comments, firstComment } = await openComments()
  postLike.mockRejectedValue(createRejection(CIRCLE_ERROR.POST_GONE))
  await comments.like(firstComment)
  expect(shortVideoCommentList).toHaveBeenCalledTimes(2)
})

test('several comments can be liked at the same time, but each only once', async () => {
  shortVideoCommentList.mockResolvedValue({ shortVideoCommentList: [1, 2, 3].map((commentId) => ({ commentId })) })
  const { comments } = await openComments()
  const [first, second, third] = comments.list.rows.value
  await Promise.all([first, second, third, first].map(comments.like))
  const likedIds = postLike.mock.calls.map(([fields]) => fields?.postId)
  expect(likedIds).toEqual([1, 2, 3])
})

test('for highlights of a class, the list of comments says whether the user is blacklisted', async () => {
  const { openForm, isFormOpen } = await openComments('commentList')
  const opening = openForm()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  dismissCurrentDialog()
  await opening
  expect(isFormOpen()).toBe(false)
  expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
})

test('for all other videos, the form does not open if the check for the blacklist fails', async () => {
  const { openForm, isFormOpen } = await openComments('request')
  writeHomeworkBlacklistCheck.mockRejectedValue(new RequestError('网络异常'))
  await openForm()
  expect(isFormOpen()).toBe(false)
  expect(feedback.toast?.text).toBe('暂时无法评论，请稍后重试')
})
