import { beforeEach, expect, test, vi } from 'vitest'
import { throwIfTextRejected, useTextSubmission } from '@/composables'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { resetStorageAndFeedback } from './submissionFixtures'

beforeEach(resetStorageAndFeedback)

/** A page for a post. Its server rejects texts with the word "坏", and keeps the last text as a draft. */
function createPostPage() {
  let storedText = ''
  const onSuccess = vi.fn()
  const openPage = () =>
    runInPage(() =>
      useTextSubmission({
        getDraftKey: () => 'post',
        fetchServerDraft: async () => ({ text: storedText, sensitiveWords: storedText ? ['坏'] : [] }),
        async send(text) {
          storedText = text
          throwIfTextRejected({ state: !text.includes('坏') })
        },
        onSuccess,
      }),
    )
  return { onSuccess, openPage }
}

test('marks rejected words once, and not again while the user corrects them', async () => {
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

test('does not offer a rejected text as another draft after the user has corrected it', async () => {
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
