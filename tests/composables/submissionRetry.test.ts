/** What happens when the user submits again, and the app doesn’t know whether the first attempt has arrived. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { useSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import {
  answerDialog,
  createCommentForm,
  createCommentServer,
  createLostResponseError,
  failNextCheck,
  resetStorageAndFeedback,
  RESULT_UNKNOWN_MESSAGE,
} from './submissionFixtures'

beforeEach(resetStorageAndFeedback)

describe('when the page opens again after an unknown result', () => {
  /** Submits "你好". The comment arrives, but its response is lost, and the check afterwards fails, too. */
  async function submitCommentWithDraft() {
    const server = createCommentServer('responseLost')
    const form = createCommentForm(server)
    const submit = await form.openPage()
    failNextCheck(server)
    await submit('你好')
    expect(feedback.toast?.text).toBe(RESULT_UNKNOWN_MESSAGE)
    expect(form.onSuccess).not.toHaveBeenCalled()
    expect(form.removeFromDraft).not.toHaveBeenCalled()
    return { server, ...form }
  }

  test('a comment that has arrived is removed from its draft', async () => {
    const { server, onSuccess, removeFromDraft, openPage } = await submitCommentWithDraft()
    const submit = await openPage()
    await vi.waitFor(() => expect(removeFromDraft).toHaveBeenCalledWith('你好'))
    await submit('你好') // Now this is a second comment, and no retry.
    expect(feedback.dialogs).toHaveLength(0)
    expect(server.getNewTexts()).toEqual(['你好', '你好'])
    expect(onSuccess).toHaveBeenCalledOnce()
  })

  test('the success is reported only once if the user submits the comment again during the check', async () => {
    const { server, onSuccess, removeFromDraft, openPage } = await submitCommentWithDraft()
    const slowResponse = createDeferred<typeof server.comments>()
    server.loadComments.mockReturnValueOnce(slowResponse.promise) // the check that starts when the page opens
    const submit = await openPage()
    await vi.waitFor(() => expect(server.loadComments).toHaveBeenCalledTimes(2))
    server.loadComments.mockReturnValueOnce(slowResponse.promise) // the check that starts when the user submits again
    const submission = submit('你好')
    slowResponse.resolve(server.comments)
    await submission
    expect(server.getNewTexts()).toEqual(['你好'])
    expect(onSuccess).toHaveBeenCalledOnce()
    expect(removeFromDraft).toHaveBeenCalledOnce()
    expect(feedback.toast).toBeUndefined()
  })
})

describe('after an unknown result, without a draft', () => {
  /** Submits "你好". The comment arrives, but its response is lost, and the check afterwards fails, too. */
  async function submitCommentWithoutDraft() {
    const server = createCommentServer('responseLost')
    const { onSuccess, openPage } = createCommentForm(server, { hasDraft: false })
    const submit = await openPage()
    failNextCheck(server)
    await submit('你好')
    return { server, onSuccess, submit }
  }

  test('the same comment is not sent again if it has arrived', async () => {
    const { server, onSuccess, submit } = await submitCommentWithoutDraft()
    await submit('你好')
    expect(server.getNewTexts()).toEqual(['你好'])
    expect(onSuccess).toHaveBeenCalledOnce()
  })

  test.each([
    { button: 'confirm', newTexts: ['你好', '你好'], successCount: 1 },
    { button: 'cancel', newTexts: ['你好'], successCount: 0 },
  ] as const)(
    'the app asks before it sends the same comment if the result is still unknown, and the user answers: $button',
    async (answer) => {
      const { server, onSuccess, submit } = await submitCommentWithoutDraft()
      failNextCheck(server)
      const secondSubmission = submit('你好')
      await answerDialog(answer.button)
      await secondSubmission
      expect(server.getNewTexts()).toEqual(answer.newTexts)
      expect(onSuccess).toHaveBeenCalledTimes(answer.successCount)
    },
  )

  test.each([
    { button: 'confirm', newTexts: ['你好', '谢谢'], successCount: 1 },
    { button: 'cancel', newTexts: ['你好'], successCount: 0 },
  ] as const)('the app asks before it sends another comment, and the user answers: $button', async (answer) => {
    const { server, onSuccess, submit } = await submitCommentWithoutDraft()
    const secondSubmission = submit('谢谢')
    await answerDialog(answer.button)
    await secondSubmission
    expect(server.getNewTexts()).toEqual(answer.newTexts)
    expect(onSuccess).toHaveBeenCalledTimes(answer.successCount)
  })
})

test('the app never takes an earlier unconfirmed comment for a later one with the same text', async () => {
  // The first comment arrives, the second doesn't. The app can't check either of them before the user sends the second.
  const server = createCommentServer('responseLost', 'requestLost')
  const { onSuccess, openPage } = createCommentForm(server, { hasDraft: false })
  const submit = await openPage()
  failNextCheck(server) // the check after the first submission
  failNextCheck(server) // the check before the second one
  await submit('你好')
  const secondSubmission = submit('你好')
  await answerDialog('confirm')
  await secondSubmission
  expect(server.getNewTexts()).toEqual(['你好'])
  expect(onSuccess).not.toHaveBeenCalled()
  expect(feedback.toast?.text).toBe(RESULT_UNKNOWN_MESSAGE)
})

describe('if the server accepts only one text and already has "早"', () => {
  /** A second request does no harm, because the server rejects it. So the form has the option `isSafeToResend`. */
  async function openPage() {
    const rejection = new RequestError('已提交', 'rejected', { code: 1, needsNoMessage: true })
    const send = vi.fn().mockRejectedValue(rejection)
    const wasReceived = vi.fn(async (text: string) => text === '早')
    const onSuccess = vi.fn()
    const onRejected = vi.fn()
    const submit = await runInPage(() =>
      useSubmission<string>({ isSafeToResend: true, send, lostResponseCheck: { wasReceived }, onRejected, onSuccess }),
    )
    /** Submits "早". It arrives, but the response is lost. The checks after it and before the next submission fail. */
    async function submitWithTwoFailedChecks() {
      send.mockRejectedValueOnce(createLostResponseError())
      wasReceived.mockRejectedValueOnce(createLostResponseError()).mockRejectedValueOnce(createLostResponseError())
      await submit('早')
    }
    return { submit, submitWithTwoFailedChecks, onSuccess, onRejected }
  }

  test('a rejected retry is a success', async () => {
    const { submit, submitWithTwoFailedChecks, onSuccess, onRejected } = await openPage()
    await submitWithTwoFailedChecks()
    await submit('早')
    expect(onSuccess).toHaveBeenCalledOnce()
    expect(onRejected).not.toHaveBeenCalled()
    expect(feedback.dialogs).toHaveLength(0)
  })

  test('another text is rejected', async () => {
    const { submit, submitWithTwoFailedChecks, onSuccess, onRejected } = await openPage()
    await submitWithTwoFailedChecks()
    await submit('早上好')
    expect(onSuccess).not.toHaveBeenCalled()
    expect(onRejected).toHaveBeenCalledOnce()
    expect(feedback.dialogs).toHaveLength(0)
  })

  test('the same text is rejected if it came from another phone', async () => {
    const { submit, onSuccess, onRejected } = await openPage() // This phone hasn't sent "早" yet.
    await submit('早')
    expect(onSuccess).not.toHaveBeenCalled()
    expect(onRejected).toHaveBeenCalledOnce()
  })
})

describe('some time after "你好" was not received', () => {
  async function submitAgainLater(hours: number, text: string) {
    const send = vi.fn().mockRejectedValueOnce(createLostResponseError())
    const lostResponseCheck = { wasReceived: async () => false }
    const submit = await runInPage(() => useSubmission<string>({ send, lostResponseCheck, onSuccess: vi.fn() }))
    await submit('你好')
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + hours * 3600_000)
    void submit(text)
    return send
  }

  test.each([
    { hours: 23, text: '你好' },
    { hours: 25, text: '谢谢' },
  ])('the app sends "$text" without a question after $hours hours', async ({ hours, text }) => {
    const send = await submitAgainLater(hours, text)
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
    expect(feedback.dialogs).toHaveLength(0)
  })

  test('the app asks before it sends "你好" again after 25 hours', async () => {
    // The check reads only the latest comments. After a day, "你好" may be further down the list.
    const send = await submitAgainLater(25, '你好')
    await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
    expect(send).toHaveBeenCalledOnce()
  })
})
