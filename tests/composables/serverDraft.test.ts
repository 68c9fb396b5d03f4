/** Tests drafts that the server stores, and that another phone of the same user may have changed. */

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

/** Opens the form for a post, with a button that saves the text as the server's draft. The server removes emoji. */
async function openFormWithServerDraft(storedText: string) {
  const server = { text: storedText, isOffline: false }
  const form = await runInPage(() =>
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
  return { server, form }
}

test('the form shows a draft from another phone before saving over it', async () => {
  const { server, form } = await openFormWithServerDraft(STORED_TEXT)
  form.text.value = '第一句，改过'
  server.text = TEXT_FROM_TABLET
  await form.saveDraft()
  expect(form.otherDraft.value).toBe(TEXT_FROM_TABLET)
  expect(server.text).toBe(TEXT_FROM_TABLET)
})

test('the form does not save over a new server draft while the user still has to choose between two others', async () => {
  const { server, form } = await openFormWithServerDraft('')
  form.text.value = '手机上写的'
  server.text = STORED_TEXT
  await form.serverDraft.reload()
  form.swapDrafts() // The field shows the server's draft. Only the phone has the other one.

  // A third draft can't be shown, so nothing is saved over it.
  server.text = TEXT_FROM_TABLET
  await form.saveDraft()
  expect(server.text).toBe(TEXT_FROM_TABLET)

  // Now there is room to show it.
  form.dismissOtherDraft()
  await form.saveDraft()
  expect(form.otherDraft.value).toBe(TEXT_FROM_TABLET)
  await form.saveDraft() // The user has seen it, so it may be replaced.
  expect(server.text).toBe(STORED_TEXT)
})

test('the form saves nothing if the app can’t find out whether there is a draft from another phone', async () => {
  const { server, form } = await openFormWithServerDraft(STORED_TEXT)
  form.text.value = '第一句，改过'
  server.text = TEXT_FROM_TABLET
  server.isOffline = true
  await form.saveDraft()
  expect(server.text).toBe(TEXT_FROM_TABLET)
  expect(feedback.toast?.text).toBe('网络异常，还没有保存成功，请再试一次')
})

test.each([
  { situation: 'without its emoji', typed: '第一句，改过👍', stored: '第一句，改过' },
  { situation: 'as an empty text', typed: '', stored: '' },
])('the form does not offer a draft that was saved here, if the server stores it $situation', async (draft) => {
  const { server, form } = await openFormWithServerDraft(STORED_TEXT)
  form.text.value = draft.typed
  await form.saveDraft()
  expect(server.text).toBe(draft.stored)

  await form.serverDraft.reload()
  expect(form.text.value).toBe(draft.typed)
  expect(form.otherDraft.value).toBeUndefined()
})

test('the server’s draft does not replace an empty text while the user is composing Chinese characters', async () => {
  const { server, form } = await openFormWithServerDraft('')
  const textarea = document.body.appendChild(document.createElement('textarea'))
  onTestFinished(() => {
    // The app remembers globally that the user is composing.
    textarea.dispatchEvent(new Event('compositionend', { bubbles: true }))
    textarea.remove()
  })
  textarea.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  server.text = TEXT_FROM_TABLET
  await form.serverDraft.reload()
  expect(form.text.value).toBe('')
  expect(form.otherDraft.value).toBe(TEXT_FROM_TABLET)
})

test('the form saves a text again if the server’s draft has changed since it was last saved', async () => {
  const { server, form } = await openFormWithServerDraft(STORED_TEXT)
  form.text.value = ''
  await form.saveDraft()
  expect(server.text).toBe('')

  server.text = TEXT_FROM_TABLET
  await form.serverDraft.reload()
  expect(form.text.value).toBe(TEXT_FROM_TABLET)
  form.text.value = ''
  await form.saveDraft()
  expect(server.text).toBe('')
})

test('the form forgets the id of the server’s draft after submitting', async () => {
  const { form } = await openFormWithServerDraft(STORED_TEXT)
  expect(form.serverDraft.data.value?.id).toBe(7)
  form.text.value = '发出去'
  await form.submit()
  expect(form.serverDraft.data.value?.id).toBeUndefined()
})
