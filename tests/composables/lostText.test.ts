/** Texts whose response was lost, and which turn out later to have arrived. */

import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useTextSubmission } from '@/composables'
import { feedback } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'
import { createLostResponse, resetStorageAndFeedback } from './submissionFixtures'

const PREVIOUS_RECEIVED_MESSAGE = '上一次已经提交成功'
const DAY_MS = 24 * 3600_000

beforeEach(resetStorageAndFeedback)

/** Lets watchers and promises that are already resolved run. */
const waitForUpdates = () => wait(0)

test.each([
  { situation: 'is closed', nextDraftKey: undefined },
  { situation: 'shows another draft', nextDraftKey: 'comment:2' },
])(
  'does not remove an arrived text while its field $situation, but when the field reopens',
  async ({ nextDraftKey }) => {
    const draftKey = ref<string | undefined>()
    let check = createDeferred<boolean>()
    const wasReceived = vi.fn(() => check.promise)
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
      await waitForUpdates()
    }

    // Another draft has the same text, but is never sent.
    await openTextField('comment:2')
    text.value = '你好'
    // This text is sent. The response is lost, and the check fails as well.
    await openTextField('comment:1')
    text.value = '你好'
    wasReceived.mockRejectedValueOnce(createLostResponse())
    await submit()

    // Reopening the field starts another check. It finishes only after the field has closed again.
    await openTextField(undefined)
    await openTextField('comment:1')
    await openTextField(nextDraftKey)
    check.resolve(true)
    await waitForUpdates()
    expect(feedback.toast?.text).not.toBe(PREVIOUS_RECEIVED_MESSAGE)
    await openTextField('comment:2')
    expect(text.value).toBe('你好')

    // An arrived text is removed however long ago it was sent.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 90 * DAY_MS)
    check = createDeferred()
    await openTextField('comment:1')
    expect(text.value).toBe('你好')
    check.resolve(true)
    await vi.waitFor(() => expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED_MESSAGE))
    expect(text.value).toBe('')
  },
)

test('removes a text when its field reopens, if the server accepted it after the field was closed', async () => {
  const draftKey = ref<string | undefined>('comment:1')
  const response = createDeferred()
  const send = vi.fn(() => response.promise)
  const { text, submit } = await runInPage(() =>
    useTextSubmission({ getDraftKey: () => draftKey.value, send, onSuccess: vi.fn() }),
  )
  text.value = '你好'
  const submission = submit()
  await waitForUpdates()
  draftKey.value = undefined
  response.resolve()
  await submission

  draftKey.value = 'comment:1'
  await vi.waitFor(() => expect(text.value).toBe(''))
  // The next text is sent without a question.
  text.value = '再见'
  void submit()
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(feedback.dialogs).toHaveLength(0)
})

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
        getSelected: () => [...pictures.value],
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
  wasReceived.mockRejectedValueOnce(createLostResponse())
  await submit()

  pictures.value = newPictures
  draftKey.value = undefined
  await waitForUpdates()
  draftKey.value = 'post' // This starts another check.
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(PREVIOUS_RECEIVED_MESSAGE))
  expect(text.value).toBe(remainingText)
  expect(pictures.value).toEqual(newPictures)
})
