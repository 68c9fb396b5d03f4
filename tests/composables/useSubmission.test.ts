import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createNewRowCheck, useSubmission } from '@/composables'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { endSession, session } from '@/store/session'
import { runInPage } from '../support/runInPage'
import {
  answerDialog,
  createCommentForm,
  createCommentServer,
  createLostResponse,
  resetPhone,
  RESULT_UNKNOWN,
} from './submissionFixtures'

const createRejection = () => new RequestError('已提交', 'rejected', { code: 1, isSilent: true })

beforeEach(resetPhone)

test('sends once when the user taps twice', async () => {
  const server = createCommentServer()
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  const results = await Promise.all([submit('加油'), submit('加油')])
  expect(results).toEqual([true, undefined])
  expect(server.comments).toHaveLength(2)
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('succeeds after a lost response if the comment has arrived, even beside an older one with the same text', async () => {
  const server = createCommentServer('responseLost')
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  expect(await submit('加油')).toBe(true)
  expect(server.comments).toHaveLength(2)
  expect(onSuccess).toHaveBeenCalledOnce()
  expect(feedback.toast).toBeUndefined()
})

test('says that the comment was not sent if it has not arrived, and sends it on the next tap', async () => {
  const server = createCommentServer('requestLost')
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  await submit('加油')
  expect(feedback.toast?.text).toBe('网络异常，还没有提交成功，请再试一次')
  expect(onSuccess).not.toHaveBeenCalled()

  await submit('加油')
  expect(server.comments).toHaveLength(2)
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('removes a comment from its draft when the page opens again and finds that it has arrived', async () => {
  const server = createCommentServer('responseLost')
  const { onSuccess, removeFromDraft, openPage } = createCommentForm(server)
  server.loadComments.mockRejectedValueOnce(createLostResponse())
  const submit = await openPage()
  await submit('你好')
  expect(feedback.toast?.text).toBe(RESULT_UNKNOWN)
  expect(onSuccess).not.toHaveBeenCalled()
  expect(removeFromDraft).not.toHaveBeenCalled()

  const submitAgain = await openPage()
  await vi.waitFor(() => expect(removeFromDraft).toHaveBeenCalledWith('你好'))
  await submitAgain('你好') // Now this is a second comment, and no retry.
  expect(feedback.dialogs).toHaveLength(0)
  expect(server.comments).toHaveLength(3)
  expect(onSuccess).toHaveBeenCalledOnce()
})

interface RetryCase {
  situation: string
  secondText: string
  /** The app still can't find out whether the first comment has arrived when the user submits the second one. */
  isStillUnknown?: boolean
  /** What the user taps when the app asks whether to send the second comment. Missing if the app doesn't ask. */
  dialogButton?: 'confirm' | 'cancel'
  /** How many comments the server has in the end. One of them is older than the test. */
  commentCount: number
  succeeds: boolean
}
test.each<RetryCase>([
  {
    situation: 'succeeds without sending if the same comment has arrived',
    secondText: '你好',
    commentCount: 2,
    succeeds: true,
  },
  {
    situation: 'does not send the same comment if the user cancels',
    secondText: '你好',
    isStillUnknown: true,
    dialogButton: 'cancel',
    commentCount: 2,
    succeeds: false,
  },
  {
    situation: 'sends the same comment if the user confirms',
    secondText: '你好',
    isStillUnknown: true,
    dialogButton: 'confirm',
    commentCount: 3,
    succeeds: true,
  },
  {
    situation: 'does not send another comment if the user cancels',
    secondText: '你好！',
    dialogButton: 'cancel',
    commentCount: 2,
    succeeds: false,
  },
  {
    situation: 'sends another comment if the user confirms',
    secondText: '你好！',
    dialogButton: 'confirm',
    commentCount: 3,
    succeeds: true,
  },
])('after an unknown result, $situation', async (retry) => {
  const server = createCommentServer('responseLost')
  const { onSuccess, openPage } = createCommentForm(server, { hasDraft: false })
  server.loadComments.mockRejectedValueOnce(createLostResponse())
  const submit = await openPage()
  await submit('你好')

  if (retry.isStillUnknown) server.loadComments.mockRejectedValueOnce(createLostResponse())
  const secondSubmission = submit(retry.secondText)
  if (retry.dialogButton) await answerDialog(retry.dialogButton)
  await secondSubmission
  expect(server.comments).toHaveLength(retry.commentCount)
  expect(onSuccess.mock.calls.map(([text]) => text)).toEqual(retry.succeeds ? [retry.secondText] : [])
})

test('never takes an earlier unconfirmed comment for a later one with the same text', async () => {
  const server = createCommentServer('responseLost', 'requestLost')
  const { onSuccess, openPage } = createCommentForm(server, { hasDraft: false })
  server.loadComments.mockRejectedValueOnce(createLostResponse()).mockRejectedValueOnce(createLostResponse())
  const submit = await openPage()
  await submit('你好')
  const secondSubmission = submit('你好')
  await answerDialog('confirm')
  await secondSubmission
  expect(server.comments).toHaveLength(2)
  expect(onSuccess).not.toHaveBeenCalled()
  expect(feedback.toast?.text).toBe(RESULT_UNKNOWN)
})

interface UniqueCase {
  situation: string
  /** What the server has after the first submission, whose response is lost. */
  firstText?: string
  secondText: string
  outcome: 'success' | 'rejection'
}
test.each<UniqueCase>([
  { situation: 'the server has the same text from before', firstText: '早', secondText: '早', outcome: 'success' },
  { situation: 'the server has an earlier text', firstText: '早', secondText: '早上好', outcome: 'rejection' },
  { situation: 'the server has a text from another phone', secondText: '早', outcome: 'rejection' },
])('a rejected second copy of something unique is a $outcome if $situation', async (unique) => {
  const textOnServer = unique.firstText ?? '晚安'
  const onSuccess = vi.fn()
  const onRejected = vi.fn()
  const wasReceived = vi.fn(async (text: string) => text === textOnServer)
  const send = vi.fn().mockRejectedValue(createRejection())
  const submit = await runInPage(() =>
    useSubmission<string>({ isIdempotent: true, send, lostResponseCheck: { wasReceived }, onRejected, onSuccess }),
  )
  if (unique.firstText) {
    send.mockRejectedValueOnce(createLostResponse())
    // The checks after the first submission and before the second one fail.
    wasReceived.mockRejectedValueOnce(createLostResponse()).mockRejectedValueOnce(createLostResponse())
    await submit(unique.firstText)
  }
  await submit(unique.secondText)
  expect(onSuccess).toHaveBeenCalledTimes(unique.outcome === 'success' ? 1 : 0)
  expect(onRejected).toHaveBeenCalledTimes(unique.outcome === 'rejection' ? 1 : 0)
  expect(feedback.dialogs).toHaveLength(0)
})

const HOUR_MS = 3600_000
test.each([
  { hoursLater: 23, text: '你好', asksUser: false },
  { hoursLater: 25, text: '你好', asksUser: true }, // Newer comments may have moved it to another page.
  { hoursLater: 25, text: '你好！', asksUser: false },
])('$hoursLater hours after an unsent "你好", "$text" asks the user: $asksUser', async (retry) => {
  const send = vi.fn().mockRejectedValueOnce(createLostResponse())
  const lostResponseCheck = { wasReceived: async () => false }
  const submit = await runInPage(() => useSubmission<string>({ send, lostResponseCheck, onSuccess: vi.fn() }))
  await submit('你好')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + retry.hoursLater * HOUR_MS)
  void submit(retry.text)
  if (retry.asksUser) {
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    expect(send).toHaveBeenCalledTimes(1)
  } else {
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
    expect(feedback.dialogs).toHaveLength(0)
  }
})

interface Row {
  id: number
  text: string
}
const ROWS_WITH_GAPS = [null, {}, { id: 3, text: '你好' }] as Row[]
test.each([
  { problem: 'a row has no text', getRowsBefore: () => ROWS_WITH_GAPS },
  { problem: 'the server sends an object in place of the list', getRowsBefore: () => ({}) as Row[] },
  { problem: 'the request fails', getRowsBefore: () => Promise.reject(createLostResponse()) },
])('sends the content even if no snapshot can be taken because $problem', async ({ getRowsBefore }) => {
  const send = vi.fn(async (_text: string) => 1)
  const onSuccess = vi.fn()
  const lostResponseCheck = createNewRowCheck({
    getRowsBefore,
    fetchRows: async () => ROWS_WITH_GAPS,
    getKey: ({ id }: Row) => id,
    matches: (row: Row, text: string) => row.text.trim() === text,
  })
  const submit = await runInPage(() => useSubmission({ send, onSuccess, lostResponseCheck }))
  await submit('你好')
  expect(send).toHaveBeenCalledOnce()
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('lets the user leave once the server has the content, while the page still refreshes', async () => {
  const submit = await runInPage(() =>
    useSubmission({ send: async (_: void) => 1, onSuccess: () => new Promise(() => {}) }),
  )
  void submit()
  await vi.waitFor(() => expect(interceptBack()).toBe(false))
  expect(submit.isRunning.value).toBe(true)
})

test('stores no unconfirmed attempt if the request was rejected because the login had expired', async () => {
  Object.assign(session, { userinfo: { userId: 7 } })
  const submit = await runInPage(() =>
    useSubmission({
      draft: { getKey: () => 'suggestion:1', removeSent: vi.fn() },
      async send(_: void) {
        endSession('expired')
        throw new RequestError('', 'loginExpired', { code: 403 })
      },
      onSuccess: vi.fn(),
    }),
  )
  await submit()
  expect(storage.keys().filter((key) => key.startsWith('attempt'))).toEqual([])
})
