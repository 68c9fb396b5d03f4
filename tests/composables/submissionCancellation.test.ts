/** Tests what happens when the user cancels a submission with the back key. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { useCancelableTask, useSubmission } from '@/composables'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { answerDialog, createLostResponseError, resetStorageAndFeedback } from './submissionFixtures'

const NOT_SENT_MESSAGE = '已停止，还没有提交'
const MAYBE_SENT_MESSAGE = '已停止等待，暂时还没有提交成功，请稍后再看看'

beforeEach(resetStorageAndFeedback)

/** Returns whether the app has handled the key itself, so that the page stays open. */
const pressBackKey = () => interceptBack()

/** Presses the back key, and confirms that the submission is to be canceled. */
async function cancelWithBackKey() {
  await waitForPromises() // The submission has to reach its slow step.
  expect(pressBackKey()).toBe(true)
  await answerDialog('confirm')
}

/** Returns a promise that stays pending forever. */
const waitForever = <T>() => new Promise<T>(() => {})

/** A request that fails with `error` when it is aborted. */
const createPendingRequest = (signal: AbortSignal, error: Error) =>
  new Promise<void>((_, reject) => signal.addEventListener('abort', () => reject(error)))

test.each([
  { situation: 'an upload, when nothing was sent', error: new Error('upload aborted'), message: NOT_SENT_MESSAGE },
  { situation: 'the request, which may have arrived', error: createLostResponseError(), message: MAYBE_SENT_MESSAGE },
])('canceling during $situation says "$message"', async ({ error, message }) => {
  const onSuccess = vi.fn()
  const submit = await runInPage(() =>
    useSubmission<void>({
      send: (_, signal) => createPendingRequest(signal, error),
      lostResponseCheck: { wasReceived: waitForever },
      onSuccess,
    }),
  )
  const submission = submit()
  await cancelWithBackKey()
  expect(pressBackKey()).toBe(false) // The next press leaves the page.
  await submission
  expect(feedback.toast?.text).toBe(message)
  expect(onSuccess).not.toHaveBeenCalled()
})

test('canceling ends a slow snapshot', async () => {
  const submit = await runInPage(() =>
    useSubmission<void>({
      send: async () => {},
      lostResponseCheck: { takeSnapshot: waitForever, wasReceived: async () => 'unknown' },
      onSuccess: vi.fn(),
    }),
  )
  void submit()
  await cancelWithBackKey()
  await vi.waitFor(() => expect(submit.isLocked.value).toBe(false))
  expect(feedback.toast?.text).toBe(NOT_SENT_MESSAGE)
})

test('canceling ends a slow check after a lost response', async () => {
  const submit = await runInPage(() =>
    useSubmission<void>({
      send: () => Promise.reject(createLostResponseError()),
      lostResponseCheck: { wasReceived: waitForever },
      onSuccess: vi.fn(),
    }),
  )
  void submit()
  await cancelWithBackKey()
  await vi.waitFor(() => expect(submit.isLocked.value).toBe(false))
  expect(feedback.toast?.text).toBe(MAYBE_SENT_MESSAGE)
})

describe('canceling a submission while the previous one is checked', () => {
  /**
   * Submits "你好" and loses the response, so that the result is unknown. Then submits "谢谢", which first checks "你好"
   * again. That check waits for `finishCheck`.
   */
  async function submitSecondTextDuringCheck() {
    const slowCheck = createDeferred<boolean>()
    const wasReceived = vi.fn()
    wasReceived.mockRejectedValueOnce(createLostResponseError()) // the check after "你好"
    wasReceived.mockReturnValueOnce(slowCheck.promise) // the check before "谢谢"
    const send = vi.fn().mockRejectedValueOnce(createLostResponseError())
    const submit = await runInPage(() =>
      useSubmission<string>({ send, lostResponseCheck: { wasReceived }, onSuccess: vi.fn() }),
    )
    await submit('你好')
    const secondSubmission = submit('谢谢')
    await waitForPromises()
    return { submit, secondSubmission, send, wasReceived, finishCheck: slowCheck.resolve }
  }

  test('a cancellation closes the dialog that asks whether to send both texts', async () => {
    const { secondSubmission, send, finishCheck } = await submitSecondTextDuringCheck()
    pressBackKey() // Asks whether to cancel.
    finishCheck(true) // Asks whether to send "谢谢", too.
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(2))
    const [cancelDialog] = feedback.dialogs // `answerDialog` expects a single dialog.
    cancelDialog.close({ confirmed: true, value: '' })
    await secondSubmission
    await waitForPromises()
    expect(feedback.dialogs).toHaveLength(0)
    expect(send).toHaveBeenCalledExactlyOnceWith('你好', expect.anything())
  })

  test('after a cancellation, the app does not ask whether to send both texts', async () => {
    const { secondSubmission, send, finishCheck } = await submitSecondTextDuringCheck()
    await cancelWithBackKey()
    finishCheck(true)
    await secondSubmission
    await waitForPromises()
    expect(feedback.dialogs).toHaveLength(0)
    expect(send).toHaveBeenCalledExactlyOnceWith('你好', expect.anything())
  })

  test('the app says that the second text was not sent, and lets the user submit it again without a question', async () => {
    const { submit, secondSubmission, send, wasReceived } = await submitSecondTextDuringCheck()
    await cancelWithBackKey()
    await secondSubmission
    expect(feedback.toast?.text).toBe(NOT_SENT_MESSAGE)

    // Only "谢谢" was canceled. "你好" failed earlier, so it can't arrive late, and there is nothing to ask.
    wasReceived.mockResolvedValue(false)
    await submit('谢谢')
    expect(feedback.dialogs).toHaveLength(0)
    expect(send).toHaveBeenCalledTimes(2)
  })
})

describe('after a cancellation', () => {
  /** Submits a text, cancels the submission while the request is running, and submits the same text again. */
  async function cancelAndSendAgain(secondsLater: number) {
    const send = vi.fn(async (_text: string, _signal: AbortSignal) => {})
    send.mockImplementationOnce((_, signal) => createPendingRequest(signal, createLostResponseError()))
    const lostResponseCheck = { wasReceived: async () => false }
    const submit = await runInPage(() => useSubmission({ send, lostResponseCheck, onSuccess: vi.fn() }))
    const submission = submit('你好')
    await cancelWithBackKey()
    await submission

    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + secondsLater * 1000)
    void submit('你好')
    return send
  }

  test('the app asks before it sends the same text within a minute, because a slow server may still receive the first', async () => {
    const send = await cancelAndSendAgain(59)
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    expect(send).toHaveBeenCalledOnce()
  })

  test('the app sends the same text without a question after a minute', async () => {
    const send = await cancelAndSendAgain(60)
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
    expect(feedback.dialogs).toHaveLength(0)
  })
})

test('a task that finishes although the user has canceled it has no result', async () => {
  const upload = createDeferred<string>()
  const runUpload = await runInPage(() => useCancelableTask('上传'))
  // Attached now, so that the rejection is never unhandled.
  const expectedRejection = expect(runUpload(() => upload.promise)).rejects.toThrow('已停止上传')
  await cancelWithBackKey()
  upload.resolve('photo.png')
  await expectedRejection
})
