import { expect, test } from 'vitest'
import { getCurrentPath, topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { useCoolingOff } from '@/pages/profile/logoutCalmTime/useCoolingOff'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse } = holdRequests()

const COOLING_OFF_PAGE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'
const HOME_PAGE = 'pages/index/Index'
/** The page stays open for up to this long after a response, so that the user can read the message. */
const MAX_CLOSE_DELAY_MS = 1500

async function openPage({ secondsLeft }: { secondsLeft: number }) {
  const coolingOff = await runInPage(useCoolingOff, { path: COOLING_OFF_PAGE })
  await respond('cancelCalmPage', { countDown: secondsLeft })
  return coolingOff
}

/** Tries to cancel the deletion in the dialog. `code` is that of the server's response. */
async function cancelDeletion(code: number) {
  const coolingOff = await openPage({ secondsLeft: 600 })
  coolingOff.isDialogOpen.value = true
  void coolingOff.cancelDeletion()
  await respondWithEnvelope('withdrawTheApplication', { code, msg: '说明' })
  const message = feedback.toast?.text
  await advanceTime(MAX_CLOSE_DELAY_MS)
  expect(coolingOff.isDialogOpen.value).toBe(false)
  return { message }
}

test('after the deletion was canceled, the login page opens, but the login stays valid', async () => {
  await cancelDeletion(0)
  expect(getCurrentPath()).toBe(LOGIN_PAGE)
  expect(isLoggedIn()).toBe(true)
})

test.each([
  { reason: 'unknown', code: 1, expectedPage: COOLING_OFF_PAGE, staysLoggedIn: true },
  { reason: 'there is no pending deletion', code: 20003, expectedPage: HOME_PAGE, staysLoggedIn: true },
  { reason: 'the account is already deleted', code: 20004, expectedPage: LOGIN_PAGE, staysLoggedIn: false },
])(
  'the deletion can not be canceled, reason: $reason. Then $expectedPage is open, and the user is logged in: $staysLoggedIn',
  async ({ code, expectedPage, staysLoggedIn }) => {
    const { message } = await cancelDeletion(code)
    expect(message).toBe('说明')
    expect(getCurrentPath()).toBe(expectedPage)
    expect(isLoggedIn()).toBe(staysLoggedIn)
  },
)

test.each([
  { state: 'there is no pending deletion', code: 20003, isCanceled: true },
  { state: 'the account is already deleted', code: 20004, isCanceled: false },
])('after a lost response, the deletion counts as canceled: $isCanceled, if $state', async ({ code, isCanceled }) => {
  const coolingOff = await openPage({ secondsLeft: 600 })
  void coolingOff.cancelDeletion()
  await loseResponse('withdrawTheApplication')
  await respondWithEnvelope('cancelCalmPage', { code, msg: '说明' })
  expect(coolingOff.isCanceled.value).toBe(isCanceled)
})

test('the time left is shown in hours, even if it is more than a day', async () => {
  const { timeLeft } = await openPage({ secondsLeft: 168 * 3600 })
  expect(timeLeft.value).toEqual({ 小时: '168', 分: '00', 秒: '00' })
})

test('when the time is over, the user is logged out and nothing stays on the phone', async () => {
  await openPage({ secondsLeft: 168 * 3600 })
  storage.set('agreePrivacy', 1)
  // When the user returns to the page, it loads the remaining time again.
  void emitPageEvent(topPage.value!, 'show', undefined)
  await respond('cancelCalmPage', { countDown: 2 })
  await advanceTime(2000 + 100)
  expect(getCurrentPath()).toBe(LOGIN_PAGE)
  expect(storage.keys()).toEqual([])
})
