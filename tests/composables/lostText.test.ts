/** Tests texts that the server has received although the response was lost. The app finds that out later. */

import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useTextSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { createLostResponseError, resetStorageAndFeedback } from './submissionFixtures'

const PREVIOUS_RECEIVED_MESSAGE = '上一次已经提交成功'
const DAY_MS = 24 * 3600_000

beforeEach(resetStorageAndFeedback)

/** Opens a page with a text field for several drafts. The responses to all its submissions are lost. */
async function openPageWithLostResponses(wasReceived: () => Promise<boolean>) {
  const draftKey = ref<string | undefined>()
  const form = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => draftKey.value,
      send: () => Promise.reject(createLostResponseError()),
      lostResponseCheck: { wasReceived },
      onSuccess: vi.fn(),
    }),
  )
  /** Shows another draft in the text field. If the key is `undefined`, the field closes. */
  async function switchToDraft(key: string | undefined) {
    draftKey.value = key
    await waitForPromises()
  }
  return { ...form, switchToDraft }
}

test.each([
  { situation: 'is closed', nextDraftKey: undefined },
  { situation: 'shows another draft', nextDraftKey: 'comment:2' },
])('a received text stays while its field $situation, and is removed once the field reopens', async (next) => {
  const slowCheck = createDeferred<boolean>()
  const wasReceived = vi.fn(async () => true)
  const { text, submit, switchToDraft } = await openPageWithLostResponses(wasReceived)

  // Another draft has the same text. It must stay when the text of `comment:1` is removed.
  await switchToDraft('comment:2')
  text.value = '你好'
  // This text is sent. The response is lost, and the check fails as well.
  await switchToDraft('comment:1')
  text.value = '你好'
  wasReceived.mockRejectedValueOnce(createLostResponseError())
  await submit()

  // Reopening the field starts another check. It finishes only after the field has closed again.
  await switchToDraft(undefined)
  wasReceived.mockReturnValueOnce(slowCheck.promise)
  await switchToDraft('comment:1')
  expect(wasReceived).toHaveBeenCalledTimes(2)
  await switchToDraft(next.nextDraftKey)
  slowCheck.resolve(true)
  await waitForPromises()
  expect(feedback.toast?.text).not.toBe(PREVIOUS_RECEIVED_MESSAGE)
  await switchToDraft('comment:2')
  expect(text.value).toBe('你好')

  await switchToDraft('comment:1')
  await vi.waitFor(() => expect(text.value).toBe(''))
  expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED_MESSAGE)
})

test('a received text is removed however long ago it was sent', async () => {
  const wasReceived = vi.fn(async () => true).mockRejectedValueOnce(createLostResponseError())
  const { text, submit, switchToDraft } = await openPageWithLostResponses(wasReceived)
  await switchToDraft('comment:1')
  text.value = '你好'
  await submit()
  await switchToDraft(undefined)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 90 * DAY_MS)
  await switchToDraft('comment:1')
  await vi.waitFor(() => expect(text.value).toBe(''))
})

test('a text is removed when its field reopens, if the server accepted it after the field was closed', async () => {
  const draftKey = ref<string | undefined>('comment:1')
  const response = createDeferred()
  const send = vi.fn(() => response.promise)
  const { text, submit } = await runInPage(() =>
    useTextSubmission({ getDraftKey: () => draftKey.value, send, onSuccess: vi.fn() }),
  )
  text.value = '你好'
  const submission = submit()
  await waitForPromises()
  draftKey.value = undefined
  response.resolve()
  await submission

  draftKey.value = 'comment:1'
  await vi.waitFor(() => expect(text.value).toBe(''))
  // The next text is sent without asking the user first.
  text.value = '再见'
  void submit()
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(feedback.dialogs).toHaveLength(0)
})

test.each([
  { situation: 'stays if the user has selected other pictures since', newPictures: ['new'], remainingText: '你好' },
  { situation: 'is removed if no pictures are selected', newPictures: [], remainingText: '' },
])('when a post turns out to have been received, its text $situation', async ({ newPictures, remainingText }) => {
  const draftKey = ref<string | undefined>('post')
  const pictures = ref<string[]>([])
  const wasReceived = vi.fn(async () => true)
  const { text, submit } = await runInPage(() =>
    useTextSubmission({
      getDraftKey: () => draftKey.value,
      attachments: {
        getSelected: () => [...pictures.value],
        clear() {
          pictures.value = []
        },
      },
      send: () => Promise.reject(createLostResponseError()),
      lostResponseCheck: { wasReceived },
      onSuccess: vi.fn(),
    }),
  )
  text.value = '你好'
  pictures.value = ['old']
  wasReceived.mockRejectedValueOnce(createLostResponseError())
  await submit()

  pictures.value = newPictures
  draftKey.value = undefined
  await waitForPromises()
  draftKey.value = 'post' // This starts another check.
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED_MESSAGE))
  expect(text.value).toBe(remainingText)
  expect(pictures.value).toEqual(newPictures)
})
