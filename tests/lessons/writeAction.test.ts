/** Tests the button with which users write about a lesson. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { writeHomeworkBlacklistCheck } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { useWriteAction } from '@/features/lessons/board/useWriteAction'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { endSession, setHasPhone } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/circle', () => ({ writeHomeworkBlacklistCheck: vi.fn() }))

/**
 * It stands in for the navigation, so the tests can tell whether the page would have opened.
 */
const openWritePage = vi.fn()

/** Creates the action on a page, for a user who is logged in and has a phone number. */
async function createWriteAction({ isBlacklistedInLesson = false } = {}) {
  const isBlacklisted = () => isBlacklistedInLesson
  // The blacklist of the lesson is passed as a function, separately from the check on the server.
  // Either one can stop the user.
  return runInPage(() => useWriteAction({ title: '写作业', openWritePage, isBlacklisted }))
}

/** Closes the dialog about the blacklist, for which `write()` waits. Fails if no dialog opens. */
async function closeBlacklistDialog() {
  // The dialog may open only after the check on the server, so this is retried until the text
  // appears. While there is no dialog, the expectation fails, and `waitFor` tries again.
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('拉黑'))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
}

beforeEach(() => {
  // By default, the server says that the user isn't blacklisted, so a test only sets up what
  // should stop the user.
  vi.mocked(writeHomeworkBlacklistCheck).mockReset().mockResolvedValue(false)
  openWritePage.mockReset()
  feedback.toast = undefined
  phonePrompt.isShown = false
})

test('a double tap opens the page for writing once, with the title of the button', async () => {
  const write = await createWriteAction()
  // The second call starts before the first has finished, as with a quick double tap. Awaiting
  // them one after the other would test something else.
  await Promise.all([write(), write()])
  expect(openWritePage).toHaveBeenCalledOnce()
  expect(storage.get('messageTitle')).toBe('写作业')
})

describe('users who may not write', () => {
  test('the page for writing does not open for guests', async () => {
    const write = await createWriteAction()
    // The session ends after the action was created, so `write` has to look at the session on each
    // tap.
    endSession('logout')
    await write()
    expect(openWritePage).not.toHaveBeenCalled()
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
    // Guests aren't asked for a phone number: the login is checked before the phone number.
    expect(phonePrompt.isShown).toBe(false)
  })

  test('users without a phone number are asked for one, and the page for writing does not open', async () => {
    const write = await createWriteAction()
    setHasPhone(false)
    await write()
    expect(phonePrompt.isShown).toBe(true)
    expect(openWritePage).not.toHaveBeenCalled()
    // The phone number is checked before the blacklist, so no request is sent for a user who can't
    // write yet.
    expect(writeHomeworkBlacklistCheck).not.toHaveBeenCalled()
  })

  test.each([
    { source: 'the server', isBlacklistedInLesson: false, isBlacklistedOnServer: true },
    { source: 'the lesson', isBlacklistedInLesson: true, isBlacklistedOnServer: false },
  ])(
    'the page for writing does not open if $source says that the user is blacklisted',
    async ({ isBlacklistedInLesson, isBlacklistedOnServer }) => {
      vi.mocked(writeHomeworkBlacklistCheck).mockResolvedValue(isBlacklistedOnServer)
      const write = await createWriteAction({ isBlacklistedInLesson })
      // This mustn't be awaited yet: `write` waits for the dialog, which is only closed in the
      // next line.
      const pendingWrite = write()
      await closeBlacklistDialog()
      await pendingWrite
      expect(openWritePage).not.toHaveBeenCalled()
    },
  )
})

// The first error carries `needsNoMessage`, yet its text has to appear in the toast as well.
test.each([
  { name: 'a rejection', error: new RequestError('请稍后再试', 'rejected', { code: 1, needsNoMessage: true }) },
  { name: 'a network error', error: new RequestError('网络异常') },
])('the user sees the error message if the check of the blacklist fails with $name', async ({ error }) => {
  vi.mocked(writeHomeworkBlacklistCheck).mockRejectedValueOnce(error)
  const write = await createWriteAction()
  // `write` resolves even though the check fails, since the error ends up in the toast.
  await write()
  expect(feedback.toast?.text).toBe(error.message)
  expect(feedback.dialogs).toEqual([])
  // A failed check doesn't count as permission, so the page stays closed.
  expect(openWritePage).not.toHaveBeenCalled()
})
