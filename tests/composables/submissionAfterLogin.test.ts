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
  { result: 'is not published by another user who logs in', nextUserId: OTHER_USER_ID, publisherIds: [] },
  { result: 'is published once its author logs in again', nextUserId: AUTHOR_ID, publisherIds: [AUTHOR_ID] },
])('if the login ends during an upload, the post $result', async ({ nextUserId, publisherIds }) => {
  const receivedFrom: unknown[] = []
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
    signal.throwIfAborted()
    receivedFrom.push(getUserId())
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
  upload.resolve()
  await submission
  expect(receivedFrom).toEqual(publisherIds)
  expect(feedback.toast).toBeUndefined()
})
