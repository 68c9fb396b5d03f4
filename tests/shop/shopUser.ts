/**
 * Simulates what a user of the shop does. The tests run the code of a page without its template, so they call the
 * functions that its buttons would call.
 *
 * The clock is fake: time only passes in the functions below that wait for something. So `await` hangs if an action
 * ends only after the user has answered a dialog, or after another page has opened. Start such an action with `void`,
 * and then call `answerDialog` or `waitForNavigation`.
 */

import { topPage, type Params } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

// These are long enough for what the functions below wait for.
const RESPONSE_MS = 20
const NAVIGATION_MS = 500

/** Waits until the server has responded to all requests that aren't delayed. */
export const waitForServer = () => advanceTime(RESPONSE_MS)

/** Waits until another page has opened or closed, and until the server has responded. */
export const waitForNavigation = () => advanceTime(NAVIGATION_MS)

/** Runs `setup` in a page, and returns its result when the page has loaded its data. */
export async function openPage<T>(path: string, setup: () => T, query: Params = {}): Promise<T> {
  const resultPromise = runInPage(setup, { path, query })
  await waitForNavigation() // Without this, the page would never open, because the clock is fake.
  const result = await resultPromise
  await waitForServer()
  return result
}

async function emitVisibilityEvent(event: 'hide' | 'show') {
  void emitPageEvent(topPage.value!, event)
  await waitForServer()
}

/** Simulates that the user switches to another app. `returnToApp` ends this. */
export const leaveApp = () => emitVisibilityEvent('hide')
export const returnToApp = () => emitVisibilityEvent('show')

export const getToastText = () => feedback.toast?.text

/** Taps a button of the dialog that is open, or is about to open. */
export async function answerDialog(answer: 'confirm' | 'cancel') {
  await waitForServer()
  const [dialog] = feedback.dialogs
  if (!dialog) throw new Error('No dialog is open.')
  dialog.close({ confirmed: answer === 'confirm', value: '' })
  await waitForServer()
}
