/** The comments on a short video, and the form for comments and replies. */

import { beforeEach, expect, test, vi } from 'vitest'
import * as circle from '@/apis/circle'
import { RequestError } from '@/apis/http'
import * as lessons from '@/apis/lessons'
import { CIRCLE_ERROR, FORUM_ID } from '@/apis/records/circle'
import { COMMENT_SORT } from '@/apis/records/videos'
import * as videos from '@/apis/videos'
import { useCommentForm, type CommentedVideo } from '@/features/videos/comments/useCommentForm'
import { useComments } from '@/features/videos/comments/useComments'
import { COLLAPSED_REPLY_COUNT } from '@/features/videos/comments/useReplies'
import { cancelDialogOrActionSheet, feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

// Without a factory, vi.mock replaces the functions of a module with mocks that return undefined,
// so these modules send no requests. The constants come from the records modules, which stay real.
vi.mock('@/apis/circle')
vi.mock('@/apis/lessons')
vi.mock('@/apis/videos')
/**
 * vi.mocked only adds the types; these are the mocks themselves.
 */
const { postComment, postLike, getPostCommentDraft, writeHomeworkBlacklistCheck } = vi.mocked(circle)
const { shortVideoCommentList, newShortVideoReplyList } = vi.mocked(videos)
const { submitLesson, selectHomeworkStaging } = vi.mocked(lessons)

const VIDEO_ID = 7001

/** The id of the only comment on the video, unless a test replaces the list. */
const COMMENT_ID = 1
const SHORTEST_VALID_COMMENT = '好'.repeat(100)

/** The server's code for an error without a code of its own. */
const GENERAL_ERROR = 1
/**
 * The message differs from the texts that the tests expect, so a toast with the form's own text
 * can be told from one that repeats the server's.
 */
const createRejection = (code: number) => new RequestError('不行', 'rejected', { code, needsNoMessage: true })

beforeEach(() => {
  // The reset also drops results set by an earlier test, so the defaults must come after it. The
  // blacklist check gets none: it returns undefined, which lets the form open.
  vi.resetAllMocks()
  shortVideoCommentList.mockResolvedValue({ shortVideoCommentList: [{ commentId: COMMENT_ID }] })
  selectHomeworkStaging.mockResolvedValue(null)
  getPostCommentDraft.mockResolvedValue(null)
})

/** Opens the comments on a video. `openForm` then opens the form for a new comment, or for a reply. */
async function openComments({ blacklistSource = 'request' }: Partial<CommentedVideo> = {}) {
  // The form receives the result of useComments, so that a sent comment or reply can change the
  // list.
  const { comments, commentForm } = await runInPage(() => {
    const comments = useComments(VIDEO_ID)
    const commentForm = useCommentForm({ videoId: VIDEO_ID, contentType: 'video', blacklistSource }, comments)
    return { comments, commentForm }
  })
  // The list must have arrived, or firstComment below would be undefined.
  await waitForPromises()
  const { submission, openForm, commentBox } = commentForm
  // This is a function because the form opens and closes during a test. firstComment, in contrast,
  // is the row at the time of opening, so after a reload, the list has to be read again.
  const isFormOpen = () => commentBox.value.show
  return { comments, submission, openForm, isFormOpen, firstComment: comments.list.rows.value[0] }
}

test('a comment that is too short after trimming is not sent', async () => {
  const { submission, openForm, isFormOpen } = await openComments()
  await openForm()
  // 99 characters and two spaces make 101, so the comment would be long enough if the spaces
  // counted.
  submission.text.value = ` ${SHORTEST_VALID_COMMENT.slice(1)} `
  await submission.submit()
  expect(feedback.toast?.text).toBe('留言不能少于100字')
  expect(submitLesson).not.toHaveBeenCalled()
  expect(isFormOpen()).toBe(true)
})

test.each([
  {
    problem: 'the server rejects it',
    respond: () => Promise.reject(createRejection(GENERAL_ERROR)),
    message: '提交失败',
  },
  {
    problem: 'the server responds without data',
    // A response without data is no rejection, yet it must not count as success. The test for a
    // new comment responds with true instead.
    respond: async () => null,
    message: '网络异常，还没有提交成功，请再试一次',
  },
])('a comment stays in the form if $problem', async ({ respond, message }) => {
  const { submission, openForm, isFormOpen } = await openComments()
  submitLesson.mockImplementation(respond)
  await openForm()
  submission.text.value = SHORTEST_VALID_COMMENT
  await submission.submit()
  expect(feedback.toast?.text).toBe(message)
  expect(submission.text.value).toBe(SHORTEST_VALID_COMMENT)
  expect(isFormOpen()).toBe(true)
})

test('after a new comment, the list is sorted by date, so that the comment is the first one', async () => {
  const { comments, submission, openForm } = await openComments()
  submitLesson.mockResolvedValue(true)
  await openForm()
  submission.text.value = SHORTEST_VALID_COMMENT
  await submission.submit()
  // The list is loaded again after the submission, and submit may not wait for it.
  await waitForPromises()
  expect(comments.sort.value.text).toBe('倒序')
  const latestRequest = shortVideoCommentList.mock.lastCall?.[0]
  expect(latestRequest).toMatchObject({ sortType: COMMENT_SORT.NEWEST_FIRST, pageNumber: 1 })
})

test('a double tap sends a reply only once', async () => {
  const { submission, openForm, firstComment } = await openComments()
  await openForm(firstComment)
  // One character is enough for a reply; the minimum of 100 holds for comments.
  submission.text.value = '对'
  // Both calls start before the first request ends, so the second has to be dropped while the
  // first is under way. Awaiting them in turn would not test this.
  await Promise.all([submission.submit(), submission.submit()])
  expect(postComment).toHaveBeenCalledTimes(1)
})

test('a reply that continues a draft on the server is sent with the id of the draft', async () => {
  const DRAFT_ID = 55
  getPostCommentDraft.mockResolvedValue({ commentId: DRAFT_ID, content: '对' })
  const { submission, openForm, firstComment } = await openComments()
  await openForm(firstComment)
  // The test enters no text, so the 对 in the request below can only come from the draft, which
  // must have arrived before the submission.
  await waitForPromises()
  await submission.submit()
  expect(postComment.mock.lastCall?.[0]).toEqual({
    // The server calls the comment a post, and the reply a comment.
    postId: COMMENT_ID,
    commentId: DRAFT_ID,
    content: '对',
    forumId: FORUM_ID.HOMEWORK,
    compatibility: 1, // The server requires this value.
  })
})

test('after a reply, the replies to the comment are loaded again', async () => {
  const { comments, submission, openForm, firstComment } = await openComments()
  await openForm(firstComment)
  submission.text.value = '对'
  newShortVideoReplyList.mockResolvedValue([1, 2, 3].map((replyId) => ({ replyId, commentId: COMMENT_ID })))
  await submission.submit()
  await waitForPromises()
  const [comment] = comments.list.rows.value
  // The total follows the three loaded replies, although the collapsed comment holds no more than
  // COLLAPSED_REPLY_COUNT of them.
  expect(comment.replyTotal).toBe(3)
  expect(comment.shortVideoReplyList).toHaveLength(COLLAPSED_REPLY_COUNT)
})

// If there were other comments, the deleted one would disappear without a new request.
test('if the only comment was deleted meanwhile, a reply stays in the form, and the list is reloaded', async () => {
  const { submission, openForm, isFormOpen, firstComment } = await openComments()
  // The comment is still in the list when the form opens; only the response to the reply reveals
  // that it is gone.
  postComment.mockRejectedValue(createRejection(CIRCLE_ERROR.POST_GONE))
  await openForm(firstComment)
  submission.text.value = '对'
  await submission.submit()
  await waitForPromises()
  expect(isFormOpen()).toBe(true)
  expect(submission.text.value).toBe('对')
  // The first request was sent when the comments opened.
  expect(shortVideoCommentList).toHaveBeenCalledTimes(2)
})

test('a like for the only comment reloads the list if the comment was deleted meanwhile', async () => {
  const { comments, firstComment } = await openComments()
  postLike.mockRejectedValue(createRejection(CIRCLE_ERROR.POST_GONE))
  // The call has to handle the rejection itself, or this line would throw and fail the test.
  await comments.like(firstComment)
  // The first request was sent when the comments opened.
  expect(shortVideoCommentList).toHaveBeenCalledTimes(2)
})

test('after a moderator has hidden a comment, the list counts one less', async () => {
  shortVideoCommentList.mockResolvedValue({
    commentTotal: 2,
    shortVideoCommentList: [{ commentId: 1 }, { commentId: 2 }],
  })
  const { comments, firstComment } = await openComments()
  // This isn't awaited yet, because the call waits for the answer to a dialog, which the test
  // gives below.
  const hiding = comments.moderate(firstComment, 'shield')
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await hiding
  // The mock would still return both comments and a total of 2, so these values can only result
  // from a change to the list itself.
  expect(comments.list.rows.value.map(({ commentId }) => commentId)).toEqual([2])
  expect(comments.listInfo.value.commentTotal).toBe(1)
})

test('several comments can be liked at the same time, but each only once', async () => {
  shortVideoCommentList.mockResolvedValue({ shortVideoCommentList: [1, 2, 3].map((commentId) => ({ commentId })) })
  const { comments } = await openComments()
  const [first, second, third] = comments.list.rows.value
  // The first comment is passed twice while its like is still under way. The fourth call must send
  // nothing, and likes for different comments must not block each other.
  await Promise.all([first, second, third, first].map((comment) => comments.like(comment)))
  const likedIds = postLike.mock.calls.map(([fields]) => fields?.postId)
  expect(likedIds).toEqual([1, 2, 3])
})

test('for a highlight, the form stays closed if the list of comments says that the user is blacklisted', async () => {
  shortVideoCommentList.mockResolvedValue({ banned: true })
  const { openForm, isFormOpen } = await openComments({ blacklistSource: 'commentList' })
  // The promise stays pending while the dialog is open, so the test has to cancel the dialog
  // before it awaits the promise.
  const opening = openForm()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  cancelDialogOrActionSheet()
  await opening
  expect(isFormOpen()).toBe(false)
  // The list has already given the answer, so no request is needed.
  expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
})

test('for other videos, a request asks whether the user is blacklisted, and its failure keeps the form closed', async () => {
  const { openForm, isFormOpen } = await openComments({ blacklistSource: 'request' })
  // If the answer is unknown, the form stays closed. A response without data, as in the tests
  // above, opens it.
  writeHomeworkBlacklistCheck.mockRejectedValue(new RequestError('网络异常'))
  await openForm()
  expect(isFormOpen()).toBe(false)
  expect(feedback.toast?.text).toBe('暂时无法评论，请稍后重试')
})
