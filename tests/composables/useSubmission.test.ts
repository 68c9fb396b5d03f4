/*
 * Checks that content is submitted once, and that the app finds out what happened when a response
 * is lost. The comment tests run a form against a fake server that can lose a request or a
 * response. The other tests build `useSubmission` directly to watch a single stage: the snapshot
 * before sending, the refresh after success and the stored attempt. `createNewRowCheck` supplies
 * the comparison of the server's rows before and after sending.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { createNewRowCheck, useSubmission } from '@/composables'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { endSession } from '@/store/session'
import { runInPage } from '../support/runInPage'
import {
  createCommentForm,
  createCommentServer,
  createLostResponseError,
  EXISTING_TEXT,
  resetStorageAndFeedback,
} from './submissionFixtures'

beforeEach(resetStorageAndFeedback)

test('a comment is sent once when the user taps twice', async () => {
  const server = createCommentServer()
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  // Both calls start before the first has finished. The first one locks the submission, so the
  // second returns `undefined` without sending.
  const results = await Promise.all([submit('你好'), submit('你好')])
  expect(results).toEqual([true, undefined]) // The second tap is ignored.
  expect(server.getNewTexts()).toEqual(['你好'])
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('a submission succeeds after a lost response if the comment has arrived, even beside an older one with the same text', async () => {
  const server = createCommentServer('responseLost')
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  // The server already has a comment with this text, so finding the text there proves nothing. The
  // check has to find a row that was not there before sending. It does, and so the text is not
  // sent again.
  expect(await submit(EXISTING_TEXT)).toBe(true)
  expect(server.getNewTexts()).toEqual([EXISTING_TEXT])
  expect(onSuccess).toHaveBeenCalledOnce()
  expect(feedback.toast).toBeUndefined()
})

test('the app says that a comment was not sent if it has not arrived, and sends it on the next tap', async () => {
  const server = createCommentServer('requestLost')
  const { onSuccess, openPage } = createCommentForm(server)
  const submit = await openPage()
  await submit('你好')
  expect(feedback.toast?.text).toBe('网络异常，还没有提交成功，请再试一次')
  expect(onSuccess).not.toHaveBeenCalled()

  // The failed attempt must leave the form unlocked, and the server must end up with one copy.
  await submit('你好')
  expect(server.getNewTexts()).toEqual(['你好'])
  expect(onSuccess).toHaveBeenCalledOnce()
})

interface Row {
  id: number
  text: string
}
/**
 * `null` and `{}` make `getKey` or `matches` throw if they are called with them, and the third row
 * already has the text that is sent below. The cast hides all this from the type checker.
 */
const MALFORMED_ROWS = [null, {}, { id: 3, text: '你好' }] as Row[]
test.each([
  { problem: 'a row has no text', getRowsBefore: () => MALFORMED_ROWS },
  { problem: 'the server sends an object in place of the list', getRowsBefore: () => ({}) as Row[] },
  { problem: 'the request fails', getRowsBefore: () => Promise.reject(createLostResponseError()) },
])('the content is sent even if no snapshot can be taken because $problem', async ({ getRowsBefore }) => {
  // Sending succeeds here, so the snapshot is not needed to settle a lost response. Its failure
  // alone must not keep the content from being sent.
  const send = vi.fn(async (_text: string) => 1)
  const onSuccess = vi.fn()
  const lostResponseCheck = createNewRowCheck({
    getRowsBefore,
    fetchRows: async () => MALFORMED_ROWS,
    getKey: ({ id }: Row) => id,
    matches: (row: Row, text: string) => row.text.trim() === text,
  })
  const submit = await runInPage(() => useSubmission({ send, onSuccess, lostResponseCheck }))
  await submit('你好')
  expect(send).toHaveBeenCalledOnce()
  expect(onSuccess).toHaveBeenCalledOnce()
})

test('the user can leave once the server has the content, while the page still refreshes', async () => {
  // This promise stays pending, like a refresh that takes very long. For this reason the test does
  // not await `submit` but waits for the call of `refreshPage`.
  const refreshPage = vi.fn(() => new Promise(() => {}))
  const submit = await runInPage(() => useSubmission<void>({ send: async () => 1, onSuccess: refreshPage }))
  void submit()
  await vi.waitFor(() => expect(refreshPage).toHaveBeenCalled())
  // Leaving the page and submitting again are released separately: going back is no longer held
  // up, while the button stays locked until the refresh ends.
  expect(interceptBack()).toBe(false)
  expect(submit.isLocked.value).toBe(true)
})

test('no unconfirmed attempt is stored if the request was rejected because the login had expired', async () => {
  let attemptDuringRequest: unknown
  const submit = await runInPage(() =>
    useSubmission<void>({
      draft: { getKey: () => 'suggestion:1', removeSent: vi.fn() },
      async send() {
        // `attemptStore` is declared further down. That works because `send` runs only when
        // `submit` is called, after the declaration.
        attemptDuringRequest = attemptStore.get()
        endSession('expired')
        throw new RequestError('', 'loginExpired', { code: 403 })
      },
      onSuccess: vi.fn(),
    }),
  )
  // Created only now, because `runInPage` logs in the user to whom the attempt belongs.
  const attemptStore = createAttemptStore('suggestion:1')
  await submit()
  // Shows that the attempt was stored while the request was running. Without this check, the next
  // line would also pass if no attempt were ever stored.
  expect(attemptDuringRequest).toBeDefined()
  expect(attemptStore.get()).toBeUndefined()
})
