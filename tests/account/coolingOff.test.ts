/** Tests the page that users see during the days in which they can still cancel the deletion of their account. */

import { expect, test } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { DELETION_ERROR } from '@/apis/records/account'
import { getCurrentPath } from '@/navigation'
import { useCoolingOff } from '@/pages/profile/logoutCalmTime/useCoolingOff'
import { feedback, MESSAGE_READING_MS } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { returnToPage, runInPage } from '../support/runInPage'

/**
 * Requests wait until a test answers them by the name of their endpoint, so each test decides when
 * a response arrives or gets lost.
 */
const { respond, respondWithEnvelope, loseResponse } = holdRequests()

const COOLING_OFF_PAGE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'
const HOME_PAGE = 'pages/index/Index'

/**
 * Answers the request for the remaining time that the page sends when it opens. A test gets the
 * page's state only after this response.
 */
async function openPage({ secondsLeft }: { secondsLeft: number }) {
  const coolingOff = await runInPage(useCoolingOff, { path: COOLING_OFF_PAGE })
  await respond('cancelCalmPage', { countDown: secondsLeft })
  return coolingOff
}

/**
 * Opens the page, and confirms in the dialog that the deletion should be canceled. The server responds with `code`.
 * Returns after the user had time to read the message.
 */
async function openPageAndCancelDeletion(code: number) {
  const { isDialogOpen, cancelDeletion } = await openPage({ secondsLeft: 600 })
  // Opened by hand, because no dialog is rendered here. Otherwise the tests could not tell whether
  // the page closes it.
  isDialogOpen.value = true
  // Not awaited: the cancellation waits for a response that only the next line gives, so awaiting
  // it here would block the test.
  void cancelDeletion()
  await respondWithEnvelope('withdrawTheApplication', { code, msg: '说明' })
  // Read before the clock moves on, because the toast may be gone once its reading time is over.
  const message = feedback.toast?.text
  await advanceTime(MESSAGE_READING_MS)
  return { isDialogOpen, message }
}

test('after the deletion was canceled, the login page opens, but the login stays valid', async () => {
  const { isDialogOpen } = await openPageAndCancelDeletion(RESPONSE_CODE.SUCCESS)
  expect(isDialogOpen.value).toBe(false)
  expect(getCurrentPath()).toBe(LOGIN_PAGE)
  expect(isLoggedIn()).toBe(true)
})

// In each of these cases the dialog closes and the server's message is shown. The code decides the
// rest: only `ACCOUNT_DELETED` ends the login, and only the unknown code 1 leaves the user on the
// page.
test.each([
  { title: 'for an unknown reason, the page stays open', code: 1, expectedPage: COOLING_OFF_PAGE, staysLoggedIn: true },
  {
    title: 'because no deletion is pending, the home page opens',
    code: DELETION_ERROR.NOT_PENDING,
    expectedPage: HOME_PAGE,
    staysLoggedIn: true,
  },
  {
    title: 'because the account is already deleted, the user is logged out',
    code: DELETION_ERROR.ACCOUNT_DELETED,
    expectedPage: LOGIN_PAGE,
    staysLoggedIn: false,
  },
])('if the deletion cannot be canceled $title', async ({ code, expectedPage, staysLoggedIn }) => {
  const { isDialogOpen, message } = await openPageAndCancelDeletion(code)
  expect(isDialogOpen.value).toBe(false)
  expect(message).toBe('说明')
  expect(getCurrentPath()).toBe(expectedPage)
  expect(isLoggedIn()).toBe(staysLoggedIn)
})

// When the response is lost, the page can't know whether the server has carried out the
// cancellation. It asks for the remaining time again and concludes from the error code:
// `NOT_PENDING` means that the cancellation got through, `ACCOUNT_DELETED` that it came too late.
test.each([
  { title: 'is canceled if it is no longer pending', code: DELETION_ERROR.NOT_PENDING, expected: true },
  { title: 'is not canceled if the account is already deleted', code: DELETION_ERROR.ACCOUNT_DELETED, expected: false },
])('after a lost response, the deletion $title', async ({ code, expected }) => {
  const { cancelDeletion, isCanceled } = await openPage({ secondsLeft: 600 })
  void cancelDeletion()
  await loseResponse('withdrawTheApplication')
  await respondWithEnvelope('cancelCalmPage', { code, msg: '说明' })
  expect(isCanceled.value).toBe(expected)
})

test('the time left is shown in hours, even if it is more than a day', async () => {
  // 168 × 3600 = 604,800 seconds, which is seven days. The hours are not split into days, and
  // minutes and seconds keep two digits.
  const { timeLeft } = await openPage({ secondsLeft: 168 * 3600 })
  expect(timeLeft.value).toEqual([
    { value: '168', unit: '小时' },
    { value: '00', unit: '分' },
    { value: '00', unit: '秒' },
  ])
})

test('when the time is over, the user is logged out and nothing stays on the phone', async () => {
  // Starts with a full week, so that the time can only run out below if the page adopts the 2
  // seconds of the second response.
  await openPage({ secondsLeft: 168 * 3600 })
  // An entry besides those of the login. The empty list of keys at the end thus shows that the
  // whole storage is cleared.
  storage.set('agreePrivacy', 1)
  returnToPage() // The page loads the remaining time again.
  await respond('cancelCalmPage', { countDown: 2 })
  await advanceTime(2000)
  await advanceTime(100) // The login page opens.
  expect(getCurrentPath()).toBe(LOGIN_PAGE)
  expect(storage.keys()).toEqual([])
})
