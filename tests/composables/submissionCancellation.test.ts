import { beforeEach, expect, test, vi } from 'vitest'
import { POST } from '@/apis/http'
import { useSubmission } from '@/composables'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { endSession, startSession, getUserId } from '@/store/session'
import { wait } from '@/utils/wait'
import { runInPage } from '../support/runInPage'
import { answerDialog, createLostResponse, resetPhone } from './submissionFixtures'

const NOT_SENT = '已停止，还没有提交'
const MAYBE_SENT = '已停止等待，暂时还没有提交成功，请稍后再看看'

beforeEach(resetPhone)

/** Presses the back key, and confirms that the submission is to be canceled. */
async function cancelWithBackKey() {
  await wait(0) // The submission has to reach its first slow step.
  expect(interceptBack()).toBe(true)
  await answerDialog('confirm')
}

/** Returns a promise that stays pending forever. */
const never = <T>() => new Promise<T>(() => {})

/** A request that fails with `error` when it is aborted. */
const createPendingRequest = (signal: AbortSignal, error: Error) =>
  new Promise<void>((_, reject) => signal.addEventListener('abort', () => reject(error)))

test.each([
  { situation: 'an upload, when nothing was sent', error: new Error('upload aborted'), message: NOT_SENT },
  { situation: 'the request, which may have arrived', error: createLostResponse(), message: MAYBE_SENT },
])('canceling during $situation says "$message"', async ({ error, message }) => {
  const onSuccess = vi.fn()
  const submit = await runInPage(() =>
    useSubmission({
      send: (_: void, signal) => createPendingRequest(signal, error),
      lostResponseCheck: { wasReceived: never },
      onSuccess,
    }),
  )
  const submission = submit()
  await cancelWithBackKey()
  expect(interceptBack()).toBe(false) // The next press leaves the page.
  await submission
  expect(feedback.toast?.text).toBe(message)
  expect(onSuccess).not.toHaveBeenCalled()
})

test('canceling ends a slow snapshot', async () => {
  const submit = await runInPage(() =>
    useSubmission<void, unknown, undefined>({
      send: async () => {},
      lostResponseCheck: { takeSnapshot: never, wasReceived: async () => 'unknown' },
      onSuccess: vi.fn(),
    }),
  )
  void submit()
  await cancelWithBackKey()
  await vi.waitFor(() => expect(submit.isRunning.value).toBe(false))
  expect(feedback.toast?.text).toBe(NOT_SENT)
})

test('canceling ends a slow check after a lost response', async () => {
  const submit = await runInPage(() =>
    useSubmission({
      send: (_: void) => Promise.reject(createLostResponse()),
      lostResponseCheck: { wasReceived: never },
      onSuccess: vi.fn(),
    }),
  )
  void submit()
  await cancelWithBackKey()
  await vi.waitFor(() => expect(submit.isRunning.value).toBe(false))
  expect(feedback.toast?.text).toBe(MAYBE_SENT)
})

/** Submits "你好" with an unknown result. During the next submission, the check for it lasts until `finishCheck` is called. */
async function submitWithUnknownResult() {
  let finishCheck = (_wasReceived: boolean) => {}
  const slowCheck = new Promise<boolean>((resolve) => {
    finishCheck = resolve
  })
  const wasReceived = vi.fn().mockRejectedValueOnce(createLostResponse()).mockReturnValueOnce(slowCheck)
  const send = vi.fn().mockRejectedValueOnce(createLostResponse())
  const submit = await runInPage(() =>
    useSubmission<string>({ send, lostResponseCheck: { wasReceived }, onSuccess: vi.fn() }),
  )
  await submit('你好')
  return { submit, send, wasReceived, finishCheck }
}

test('closes the question about the previous submission when the user cancels', async () => {
  const { submit, send, finishCheck } = await submitWithUnknownResult()
  const submission = submit('你好！')
  await wait(0)
  interceptBack()
  finishCheck(true)
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(2))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await submission
  await wait(0)
  expect(feedback.dialogs).toHaveLength(0)
  expect(send).toHaveBeenCalledOnce()
})

test('does not ask about the previous submission after the user has canceled', async () => {
  const { submit, send, finishCheck } = await submitWithUnknownResult()
  const submission = submit('你好！')
  await cancelWithBackKey()
  finishCheck(true)
  await submission
  await wait(0)
  expect(feedback.dialogs).toHaveLength(0)
  expect(send).toHaveBeenCalledOnce()
})

test('canceling while the previous submission is checked says that the new content was not sent', async () => {
  const { submit, send, wasReceived } = await submitWithUnknownResult()
  const submission = submit('你好！')
  await cancelWithBackKey()
  await submission
  expect(feedback.toast?.text).toBe(NOT_SENT)

  // The previous submission was not canceled. So if the server doesn't have it now, it won't arrive any more.
  wasReceived.mockResolvedValue(false)
  await submit('你好！')
  expect(feedback.dialogs).toHaveLength(0)
  expect(send).toHaveBeenCalledTimes(2)
})

test.each([
  { secondsLater: 59, asksUser: true }, // A slow server may still receive it.
  { secondsLater: 60, asksUser: false },
])('$secondsLater s after a cancellation, sending the same again asks the user: $asksUser', async (retry) => {
  const send = vi.fn(async (_text: string, _signal: AbortSignal) => {})
  send.mockImplementationOnce((_, signal) => createPendingRequest(signal, createLostResponse()))
  const lostResponseCheck = { wasReceived: async () => false }
  const submit = await runInPage(() => useSubmission({ send, lostResponseCheck, onSuccess: vi.fn() }))
  const submission = submit('你好')
  await cancelWithBackKey()
  await submission

  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + retry.secondsLater * 1000)
  void submit('你好')
  if (retry.asksUser) {
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    expect(send).toHaveBeenCalledTimes(1)
  } else {
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
    expect(feedback.dialogs).toHaveLength(0)
  }
})

const AUTHOR_ID = 1 // `runInPage` logs this user in.
const OTHER_USER_ID = 2
test.each([
  { situation: 'is not published if another user logs in', nextUserId: OTHER_USER_ID, publisherIds: [] },
  { situation: 'is published if its author logs in again', nextUserId: AUTHOR_ID, publisherIds: [AUTHOR_ID] },
])('a post whose picture is uploading when the login ends $situation', async ({ nextUserId, publisherIds }) => {
  const receivedFrom: unknown[] = []
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
    signal.throwIfAborted()
    receivedFrom.push(getUserId())
    return new Response('{"code":0}')
  })
  let finishUpload = () => {}
  const publish = await runInPage(() =>
    useSubmission({
      async send(_: void, signal) {
        await new Promise<void>((resolve) => {
          finishUpload = resolve
        })
        return POST('/publish', {}, { signal })
      },
      onSuccess: vi.fn(),
    }),
  )
  const submission = publish()
  await wait(0)
  endSession('expired')
  startSession({ token: 'new token', userinfo: { userId: nextUserId } })
  finishUpload()
  await submission
  expect(receivedFrom).toEqual(publisherIds)
  expect(feedback.toast).toBeUndefined()
})
