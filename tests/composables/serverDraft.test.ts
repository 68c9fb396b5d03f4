import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { useTextSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { resetStorageAndFeedback } from './submissionFixtures'

const STORED_TEXT = '第一句'
const TEXT_FROM_TABLET = '平板上写的'

beforeEach(resetStorageAndFeedback)

/** Opens a page for a post with a button that saves the text as the server's draft. The server removes emoji. */
async function openPageWithServerDraft(storedText: string) {
  const server = { text: storedText, isOffline: false }
  const page = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => 'post',
      async fetchServerDraft() {
        if (server.isOffline) throw new RequestError('网络异常', 'responseLost')
        return { text: server.text, id: 7 }
      },
      async saveServerDraft(newText) {
        server.text = newText.replace('👍', '')
      },
      send: vi.fn(),
      onSuccess: vi.fn(),
    }),
  )
  await waitForPromises() // The server's draft is loading.
  return { server, page }
}

test('shows a draft from another phone before saving over it', async () => {
  const { server, page } = await openPageWithServerDraft(STORED_TEXT)
  page.text.value = '第一句，改过'
  server.text = TEXT_FROM_TABLET
  await page.saveDraft()
  expect(page.otherDraft.value).toBe(TEXT_FROM_TABLET)
  expect(server.text).toBe(TEXT_FROM_TABLET)
})

test('does not save over a draft from another phone that can’t be shown yet, because there are two others', async () => {
  const { server, page } = await openPageWithServerDraft('')
  page.text.value = '手机上写的'
  server.text = STORED_TEXT
  await page.serverDraft.reload()
  page.swapDrafts() // Now the phone stores the other draft.
  server.text = TEXT_FROM_TABLET
  await page.saveDraft()
  expect(server.text).toBe(TEXT_FROM_TABLET)

  page.dismissOtherDraft()
  await page.saveDraft()
  expect(page.otherDraft.value).toBe(TEXT_FROM_TABLET)
  await page.saveDraft() // The user has seen it now.
  expect(server.text).toBe(STORED_TEXT)
})

test('saves nothing if the app can’t find out whether there is a draft from another phone', async () => {
  const { server, page } = await openPageWithServerDraft(STORED_TEXT)
  page.text.value = '第一句，改过'
  server.text = TEXT_FROM_TABLET
  server.isOffline = true
  await page.saveDraft()
  expect(server.text).toBe(TEXT_FROM_TABLET)
  expect(feedback.toast?.text).toBe('网络异常，还没有保存成功，请再试一次')
})

test.each([
  { typed: '第一句，改过👍', stored: '第一句，改过' },
  { typed: '', stored: '' },
])('does not offer the draft $typed that was saved here, although the server stores it as $stored', async (draft) => {
  const { server, page } = await openPageWithServerDraft(STORED_TEXT)
  page.text.value = draft.typed
  await page.saveDraft()
  expect(server.text).toBe(draft.stored)

  await page.serverDraft.reload()
  expect(page.text.value).toBe(draft.typed)
  expect(page.otherDraft.value).toBeUndefined()
})

test('does not replace an empty text while the user is composing Chinese characters', async () => {
  const { server, page } = await openPageWithServerDraft('')
  const textarea = document.body.appendChild(document.createElement('textarea'))
  onTestFinished(() => {
    textarea.dispatchEvent(new Event('compositionend', { bubbles: true }))
    textarea.remove()
  })
  textarea.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  server.text = TEXT_FROM_TABLET
  await page.serverDraft.reload()
  expect(page.text.value).toBe('')
  expect(page.otherDraft.value).toBe(TEXT_FROM_TABLET)
})

test('saves a text again if the server’s draft has changed since it was last saved', async () => {
  const { server, page } = await openPageWithServerDraft(STORED_TEXT)
  page.text.value = ''
  await page.saveDraft()
  expect(server.text).toBe('')

  server.text = TEXT_FROM_TABLET
  await page.serverDraft.reload()
  expect(page.text.value).toBe(TEXT_FROM_TABLET)
  page.text.value = ''
  await page.saveDraft()
  expect(server.text).toBe('')
})

test('forgets the id of the server’s draft after submitting', async () => {
  const { page } = await openPageWithServerDraft(STORED_TEXT)
  page.text.value = '发出去'
  await page.submit()
  expect(page.serverDraft.data.value?.id).toBeUndefined()
})
