/*
 * Checks text fields that combine a draft with a submission, where the answer to a submission may
 * come after the field has closed or changed. The tests change the draft key to close, replace and
 * reopen a field, and resolve the responses by hand in between. A text may be removed only if it
 * belongs to the field that was submitted. The later tests let a fake server keep its own draft,
 * and check when the page adopts, offers or overwrites it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { throwIfTextRejected, useTextSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { runInPage } from '../support/runInPage'
import { createLostResponse, resetPhone } from './submissionFixtures'

const PREVIOUS_RECEIVED = '上一次已经提交成功'
const DAY_MS = 24 * 3600_000

beforeEach(resetPhone)

test.each([
  { situation: 'was closed', nextDraftKey: undefined },
  { situation: 'was replaced by another one', nextDraftKey: 'comment:2' },
])('keeps a text that has arrived after its field $situation, until the field reopens', async ({ nextDraftKey }) => {
  const draftKey = ref<string | undefined>('comment:1')
  // Each call of `wasReceived` puts its own `resolve` here, so `finishCheck(true)` answers the
  // latest check.
  let finishCheck = (_wasReceived: boolean) => {}
  const wasReceived = vi.fn(
    () =>
      new Promise<boolean>((resolve) => {
        finishCheck = resolve
      }),
  )
  const { text, submit } = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => draftKey.value,
      send: () => Promise.reject(createLostResponse()),
      lostResponseCheck: { wasReceived },
      onSuccess: vi.fn(),
    }),
  )
  async function openTextField(key: string | undefined) {
    draftKey.value = key
    // Gives the watchers of the key and the promises that follow from them time to run before the
    // test goes on.
    await wait(0)
  }
  // Both fields get the same text. This way the test notices if a confirmed submission removes a
  // text by its content instead of its key.
  await openTextField('comment:2')
  text.value = '你好'
  await openTextField('comment:1')
  text.value = '你好'
  // Neither the submission nor the check right after it gets an answer. It stays open whether the
  // text has arrived, so the check has to be repeated when the field reopens.
  wasReceived.mockRejectedValueOnce(createLostResponse())
  await submit()

  await openTextField(undefined)
  await openTextField('comment:1') // This starts a check.
  // The field closes or changes while the check is running, so the positive answer finds another
  // field, or none.
  draftKey.value = nextDraftKey
  finishCheck(true)
  // The key already has this value. The call just waits until the answer has been handled.
  await openTextField(nextDraftKey)
  expect(feedback.toast?.text).not.toBe(PREVIOUS_RECEIVED)
  await openTextField('comment:2')
  expect(text.value).toBe('你好') // The other comment with the same text stays.

  // Moves the date 90 days ahead, where it then stands still. Neither the text nor the knowledge
  // of the open attempt may have expired by then.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 90 * DAY_MS)
  await openTextField('comment:1')
  expect(text.value).toBe('你好')
  finishCheck(true)
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED))
  expect(text.value).toBe('')
})

test('removes a text that was accepted after its field was closed, even if the server’s records are inconclusive', async () => {
  const draftKey = ref<string | undefined>('comment:1')
  // Becomes the `resolve` of the latest `send`, so that the response can arrive after the field
  // has closed.
  let respond = () => {}
  const send = vi.fn(
    () =>
      new Promise<void>((resolve) => {
        respond = resolve
      }),
  )
  // There is no `lostResponseCheck`, so the server cannot be asked later. The page has to rely on
  // the response itself, which it receives without an open field.
  const { text, submit } = await runInPage(() =>
    useTextSubmission({ getDraftKey: () => draftKey.value, send, onSuccess: vi.fn() }),
  )
  text.value = '你好'
  const submission = submit()
  await wait(0)
  draftKey.value = undefined
  respond()
  await submission

  draftKey.value = 'comment:1'
  // The accepted text disappears when its field reopens, because there was no open field to clear
  // when the response came.
  await vi.waitFor(() => expect(text.value).toBe(''))
  text.value = '再见'
  void submit()
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  // The new text goes out without a question to the user, so the accepted submission no longer
  // counts as unconfirmed.
  expect(feedback.dialogs).toHaveLength(0)
})

// The server confirms the submission in both cases, and the text is the same. What differs is the
// pictures: `new` beside the old text means that the user is preparing another post.
test.each([
  { situation: 'stays if it has other pictures now', newPictures: ['new'], remainingText: '你好' },
  { situation: 'is removed if its pictures are gone', newPictures: [], remainingText: '' },
])('the text of a post that has arrived $situation', async ({ newPictures, remainingText }) => {
  const draftKey = ref<string | undefined>('post')
  const pictures = ref<string[]>([])
  const wasReceived = vi.fn(async () => true)
  const { text, submit } = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => draftKey.value,
      attachments: {
        getSelected: () => pictures.value,
        clear() {
          pictures.value = []
        },
      },
      send: () => Promise.reject(createLostResponse()),
      lostResponseCheck: { wasReceived },
      onSuccess: vi.fn(),
    }),
  )
  text.value = '你好'
  pictures.value = ['old']
  // Makes the first check fail, so that the attempt with the picture `old` is still open when the
  // field reopens.
  wasReceived.mockRejectedValueOnce(createLostResponse())
  await submit()

  // The pictures have to change before the field reopens, because reopening starts the check that
  // compares them with those of the attempt.
  pictures.value = newPictures
  draftKey.value = undefined
  await wait(0)
  draftKey.value = 'post'
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED))
  expect(text.value).toBe(remainingText)
  // `clear` must not run on pictures that were chosen after the submission.
  expect(pictures.value).toEqual(newPictures)
})

/** A page for a post. Its server rejects texts with the word "坏", and keeps the last text as a draft. */
function createPostPage() {
  let serverDraft = ''
  const onSuccess = vi.fn()
  const openPage = () =>
    runInPage(() =>
      useTextSubmission({
        getDraftKey: () => 'post',
        // The words come with the draft, not with the rejection. After a rejected submission, the
        // page has to fetch the draft to learn what to mark.
        fetchServerDraft: async () => ({ text: serverDraft, sensitiveWords: serverDraft ? ['坏'] : [] }),
        async send(text) {
          // The text is stored before it is rejected, so the rejected text stays on the server as
          // its draft.
          serverDraft = text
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
  // The server sends the same draft with the same words again. They were already shown for this
  // text, so the mark must not return.
  await serverDraft.reload()
  expect(rejectedText.value).toBeUndefined()
})

test('does not offer a rejected text as another draft after the user has corrected it', async () => {
  const { onSuccess, openPage } = createPostPage()
  const { text, submit } = await openPage()
  text.value = '坏话'
  await submit()
  text.value = '好话'

  // The phone has `好话` and the server still has `坏话`. Though they differ, the server's text is
  // just what was submitted from here, and not a draft from elsewhere.
  const reopenedPage = await openPage()
  await wait(0)
  expect(reopenedPage.text.value).toBe('好话')
  expect(reopenedPage.otherDraft.value).toBeUndefined()
  await reopenedPage.submit()
  expect(onSuccess).toHaveBeenCalled()
})

/** A page for a post with a button that saves the text as the server's draft. The server removes emoji. */
async function openPageWithServerDraft(text: string) {
  // The tests change this object to play another phone that writes to the same draft.
  const server = { text, id: 7 }
  const page = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => 'post',
      // Returns a copy, so the page learns of later changes only by fetching again.
      fetchServerDraft: async () => ({ ...server }),
      async saveServerDraft(newText) {
        server.text = newText.replace('👍', '')
      },
      send: vi.fn(),
      onSuccess: vi.fn(),
    }),
  )
  // Lets the first fetch finish, so that the page knows the server's text before a test changes
  // it.
  await wait(0)
  return { server, page }
}

test('shows a draft from another phone before saving over it', async () => {
  const { server, page } = await openPageWithServerDraft('第一句')
  page.text.value = '第一句，改过'
  server.text = '第一句，第二句，第三句'
  // Three versions meet here: the one the page knew, the one typed since and a longer one from
  // elsewhere. Saving has to notice that the server no longer has the known version, and then
  // offer the new one instead of writing.
  await page.saveDraft()
  expect(page.otherDraft.value).toBe('第一句，第二句，第三句')
  expect(server.text).toBe('第一句，第二句，第三句')
})

test('does not offer a draft that was saved here, although the server has removed its emoji', async () => {
  const { server, page } = await openPageWithServerDraft('第一句')
  const savedTexts = [
    { typed: '第一句，改过👍', stored: '第一句，改过' },
    { typed: '再改过👍', stored: '再改过' },
    { typed: '', stored: '' },
  ]
  // From the second round on, the server holds the shortened text of the round before, such as
  // `第一句，改过` after `第一句，改过👍` was saved. The page must recognise it as its own, or it would offer
  // it and refuse to save.
  for (const { typed, stored } of savedTexts) {
    page.text.value = typed
    await page.saveDraft()
    expect(page.text.value).toBe(typed)
    expect(page.otherDraft.value).toBeUndefined()
    expect(server.text).toBe(stored)
  }
})

test('does not replace an empty text while the user is composing Chinese characters', async () => {
  const { server, page } = await openPageWithServerDraft('')
  const textarea = document.body.appendChild(document.createElement('textarea'))
  // The textarea does not belong to the page, so the page can learn of the composition only from
  // the bubbling event. While composing, `text` is still empty although the user is already
  // writing.
  textarea.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  server.text = '平板上写的'
  await page.serverDraft.reload()
  expect(page.text.value).toBe('')
  // Without a composition an empty text would be replaced by the server's draft. Here it is
  // offered as the other draft, so that the user's input is not disturbed.
  expect(page.otherDraft.value).toBe('平板上写的')
  // Ends the composition, so that it does not affect the tests that follow.
  textarea.dispatchEvent(new Event('compositionend', { bubbles: true }))
  textarea.remove()
})

test('saves a text again if the server’s draft has changed since it was last saved', async () => {
  const { server, page } = await openPageWithServerDraft('第一句')
  page.text.value = ''
  await page.saveDraft()
  expect(server.text).toBe('')

  server.text = '平板上写的'
  await page.serverDraft.reload()
  expect(page.text.value).toBe('平板上写的')
  page.text.value = ''
  // The text is empty, just as at the last save. Comparing it with the last saved text alone would
  // skip this save and leave `平板上写的` on the server.
  await page.saveDraft()
  expect(server.text).toBe('')
})

test('forgets the id of the server’s draft after submitting', async () => {
  const { page } = await openPageWithServerDraft('第一句')
  page.text.value = '发出去'
  await page.submit()
  // The id was 7 before. If it stayed, the page would go on referring to a draft that has been
  // submitted.
  expect(page.serverDraft.data.value?.id).toBeUndefined()
})
