/** Tests the dialog with which moderators block the author of a message. */

import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { addHomeworkBlacklist } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import BlockDialog from '@/features/lessons/board/BlockDialog.vue'
import { waitForPromises } from '../support/clock'
import { getButton, renderOnPage } from '../support/renderOnPage'

// Vitest moves this call above the imports, so the dialog gets the mock too and no request is
// sent.
vi.mock('@/apis/circle', () => ({ addHomeworkBlacklist: vi.fn() }))

const AUTHOR = { messageUserId: 5 }

test('a double tap blocks the author once, and the reason can be empty', async () => {
  const onBlocked = vi.fn()
  await renderOnPage(() => h(BlockDialog, { author: AUTHOR, onBlocked }))
  getButton('确认').click()
  // The second click follows in the same tick, before Vue can render the button as disabled, so
  // the dialog itself has to ignore it.
  getButton('确认').click()
  await vi.waitFor(() => expect(onBlocked).toHaveBeenCalledOnce())
  expect(addHomeworkBlacklist).toHaveBeenCalledExactlyOnceWith({ blackUserId: AUTHOR.messageUserId, reason: '' })
})

test('the dialog stays open if the server rejects the request, so that the moderator can try again', async () => {
  const rejection = new RequestError('用户不存在', 'rejected', { code: 1, needsNoMessage: true })
  // Only the first call is rejected. The retry below gets the plain mock, which succeeds.
  vi.mocked(addHomeworkBlacklist).mockRejectedValueOnce(rejection)
  const onBlocked = vi.fn()
  await renderOnPage(() => h(BlockDialog, { author: AUTHOR, onBlocked }))
  getButton('确认').click()
  // Lets the rejection reach the dialog first; otherwise the next check would pass before anything
  // had happened.
  await waitForPromises()
  expect(onBlocked).not.toHaveBeenCalled()
  expect(getButton('确认').disabled).toBe(false)

  getButton('确认').click()
  await vi.waitFor(() => expect(onBlocked).toHaveBeenCalledOnce())
})
