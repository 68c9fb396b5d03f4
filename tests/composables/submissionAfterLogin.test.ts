/*
 * Tests what becomes of a post whose upload is still running when its author's session expires and
 * somebody logs in. The test resolves the upload by hand, so the change of session falls between
 * the start of `send` and its request.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { POST } from '@/apis/http'
import { useSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { endSession, getUserId, startSession } from '@/store/session'
import { wait } from '@/utils/wait'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { resetStorageAndFeedback } from './submissionFixtures'

const AUTHOR_ID = 1 // `runInPage` logs this user in.
const OTHER_USER_ID = 2

beforeEach(resetStorageAndFeedback)

test.each([
  { result: 'is not published by another user who logs in', nextUserId: OTHER_USER_ID, expectedPublisherIds: [] },
  { result: 'is published once its author logs in again', nextUserId: AUTHOR_ID, expectedPublisherIds: [AUTHOR_ID] },
])('if the session expires during an upload, the post $result', async ({ nextUserId, expectedPublisherIds }) => {
  const publisherIds: unknown[] = []
  // Records who is logged in when the request goes out. Like the real `fetch`, it rejects if the
  // signal is already aborted, and it does so first, so that an aborted post leaves no id behind.
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
    signal.throwIfAborted()
    publisherIds.push(getUserId())
    return new Response('{"code":0}')
  })
  const upload = createDeferred()
  const publish = await runInPage(() =>
    useSubmission<void>({
      async send(_, signal) {
        await upload.promise
        return POST('/publish', {}, { signal })
      },
      onSuccess: vi.fn(),
    }),
  )
  const submission = publish()
  await wait(0) // The upload has to begin.
  endSession('expired')
  startSession({ token: 'new token', userinfo: { userId: nextUserId } })
  // Resolved only after the new login, so `send` reaches `POST` while `nextUserId` is logged in.
  upload.resolve()
  await submission
  expect(publisherIds).toEqual(expectedPublisherIds)
  expect(feedback.toast).toBeUndefined() // Another user must not see a message that is meant for the author.
})
