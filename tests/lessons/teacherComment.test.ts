/*
 * Tests how a comment on a message is submitted, with mocks in place of the requests. Each test
 * opens the page with a query that names the message and its source, and calls
 * `useModeratorComment` there. It then sets the text, submits it or saves a draft, and reads the
 * outcome from the toast and from the calls of the mocks. Mocks, toast and storage outlive a test,
 * so they are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { moderateMessage, loadMessages, saveOrUpdateHomeworkStaging as saveServerDraft } from '@/apis/lessons'
import { MESSAGE_SOURCE, MODERATION_TYPE } from '@/apis/records/lessonMessages'
import { usePage, type Query } from '@/navigation'
import { useModeratorComment } from '@/pages/home/replyMessage/useModeratorComment'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { runInPage } from '../support/runInPage'

// The keys are the exported names. `saveServerDraft` is only an alias in the import above.
vi.mock('@/apis/lessons', () => ({
  moderateMessage: vi.fn(),
  loadMessages: vi.fn(),
  saveOrUpdateHomeworkStaging: vi.fn(),
}))

const MESSAGE_ID = 9
const COMMENT = '写得真好'
const SOURCE = MESSAGE_SOURCE.PROGRAMME

/** The source of the message is in the parameter `zarvic`. */
const QUERY: Query = { homeworkId: String(MESSAGE_ID), zarvic: String(SOURCE), id: '7102', type: 'team' }

/**
 * `usePage` is called inside the callback, so that it returns the page that is being opened.
 */
const openCommentPage = () =>
  runInPage(() => useModeratorComment(usePage().query), { path: 'pages/home/replyMessage/replyMessage', query: QUERY })
const getToast = () => feedback.toast?.text

beforeEach(() => {
  // This also removes implementations, so a mock that rejects every call doesn't affect the next
  // test.
  vi.resetAllMocks()
  feedback.toast = undefined
  storage.clear()
})

test('an empty comment is rejected', async () => {
  const { submission } = await openCommentPage()
  await submission.submit()
  expect(getToast()).toBe('点评内容不能为空')
  expect(moderateMessage).not.toHaveBeenCalled()
})

test('a comment cannot be saved as a draft on the server', async () => {
  const { submission, saveDraft } = await openCommentPage()
  submission.text.value = COMMENT
  await saveDraft()
  expect(getToast()).toBe('点评不支持保存草稿')
  expect(saveServerDraft).not.toHaveBeenCalled()
})

test('after a lost response, the next attempt finds the comment, and does not send it again', async () => {
  const { submission } = await openCommentPage()
  submission.text.value = COMMENT
  // Every attempt to send would fail, so the success further down can only come from the loaded
  // messages.
  vi.mocked(moderateMessage).mockRejectedValue(new RequestError('网络异常', 'responseLost'))
  const message = { homeworkId: MESSAGE_ID, messageUserId: 5, teacherContent: '' }
  vi.mocked(loadMessages).mockResolvedValue({ userMessageList: [message] })
  await submission.submit()
  expect(getToast()).toBe('网络异常，还没有提交成功，请再试一次')
  // The text stays in the field, so the user can submit again without retyping it.
  expect(submission.text.value).toBe(COMMENT)

  // The server has saved the comment after all.
  const messageWithComment = { ...message, teacherContent: COMMENT }
  vi.mocked(loadMessages).mockResolvedValue({ userMessageList: [messageWithComment] })
  await submission.submit()
  expect(getToast()).toBe('提交成功')
  const sentComments = vi.mocked(moderateMessage).mock.calls.map(([fields]) => fields)
  // Two submissions led to one request. The id is a string here because it comes from the query.
  expect(sentComments).toEqual([
    { type: MODERATION_TYPE.COMMENT, homeworkId: String(MESSAGE_ID), content: COMMENT, source: SOURCE },
  ])
})
