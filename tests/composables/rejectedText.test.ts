/** Tests texts that the server rejects because of forbidden words. */

import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { throwIfTextRejected, useTextSubmission } from '@/composables'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { resetStorageAndFeedback } from './submissionFixtures'

beforeEach(resetStorageAndFeedback)

/** Creates a page for a post. Its server rejects texts with the word "坏", and keeps the last text as a draft. */
function createPostPage() {
  let storedText = ''
  const onSuccess = vi.fn()
  const openPage = () =>
    runInPage(() =>
      useTextSubmission({
        getDraftKey: () => 'post',
        fetchServerDraft: async () => ({ text: storedText, sensitiveWords: storedText.includes('坏') ? ['坏'] : [] }),
        async send(text) {
          storedText = text
          const response = { state: !text.includes('坏') } // With `false`, the server rejects the text.
          throwIfTextRejected(response)
        },
        onSuccess,
      }),
    )
  return { onSuccess, openPage }
}

test('rejected words are marked, but not again when the unchanged draft is reloaded', async () => {
  const { onSuccess, openPage } = createPostPage()
  const { text, submit, rejectedText, serverDraft } = await openPage()
  text.value = '坏话'
  await submit()
  expect(onSuccess).not.toHaveBeenCalled()
  expect(rejectedText.value).toEqual({ text: '坏话', sensitiveWords: ['坏'] })

  rejectedText.value = undefined // The user has tapped the marked words.
  await serverDraft.reload()
  expect(rejectedText.value).toBeUndefined()
})

test('the form does not offer the rejected text from the server after the user has corrected it, and accepts the new one', async () => {
  const { onSuccess, openPage } = createPostPage()
  const { text, submit } = await openPage()
  text.value = '坏话'
  await submit()
  text.value = '好话'

  const reopenedPage = await openPage()
  await waitForPromises() // The server's draft is loading.
  expect(reopenedPage.text.value).toBe('好话')
  expect(reopenedPage.otherDraft.value).toBeUndefined()
  await reopenedPage.submit()
  expect(onSuccess).toHaveBeenCalled()
})

test('a rejected text is not marked in another text field that the user has opened meanwhile', async () => {
  const draftKey = ref('comment:1')
  const response = createDeferred()
  const { text, submit, rejectedText } = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => draftKey.value,
      async send() {
        await response.promise
        throwIfTextRejected({ state: false, sensitiveWord: ['坏'] })
      },
      onSuccess: vi.fn(),
    }),
  )
  text.value = '坏话'
  const submission = submit()
  await waitForPromises() // The text is being sent.
  draftKey.value = 'comment:2'
  response.resolve()
  await submission
  expect(rejectedText.value).toBeUndefined()
})
