import { expect, test } from 'vitest'
import { getCurrentRoute, topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { useCoolingOff } from '@/pages/profile/logoutCalmTime/useCoolingOff'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { session } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope } = holdRequests()

const COOLING_OFF_PAGE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'
const HOME_PAGE = 'pages/index/Index'
/** The page closes at the latest after this time, so that the user can read the message before. */
const READING_MS = 1500

async function openPage({ secondsLeft }: { secondsLeft: number }) {
  const coolingOff = await runInPage(useCoolingOff, { path: COOLING_OFF_PAGE })
  await respond('cancelCalmPage', { countDown: secondsLeft })
  return coolingOff
}

test.each([
  { response: 'the deletion was canceled', code: 0, expectedPage: LOGIN_PAGE, expectedToken: 't' },
  { response: 'the request was rejected', code: 1, expectedPage: COOLING_OFF_PAGE, expectedToken: 't' },
  { response: 'there is no pending deletion', code: 20003, expectedPage: HOME_PAGE, expectedToken: 't' },
  { response: 'the account is already deleted', code: 20004, expectedPage: LOGIN_PAGE, expectedToken: '' },
])(
  'if the server answers that $response, $expectedPage is open and the login token is "$expectedToken"',
  async ({ code, expectedPage, expectedToken }) => {
    const { cancelDeletion, isDialogOpen } = await openPage({ secondsLeft: 600 })
    isDialogOpen.value = true
    void cancelDeletion()
    await respondWithEnvelope('withdrawTheApplication', { code, msg: '说明' })
    const isRejected = code !== 0
    if (isRejected) expect(feedback.toast?.text).toBe('说明')
    await advanceTime(READING_MS)
    expect(getCurrentRoute()).toBe(expectedPage)
    expect(session.token).toBe(expectedToken)
    expect(isDialogOpen.value).toBe(false)
  },
)

test('the time left is shown in hours, even if it is more than a day', async () => {
  const { timeLeft } = await openPage({ secondsLeft: 168 * 3600 })
  expect(timeLeft.value).toEqual({ 小时: '168', 分: '00', 秒: '00' })
})

test('when the time is over, the user is logged out and nothing stays on the phone', async () => {
  await openPage({ secondsLeft: 168 * 3600 })
  storage.set('agreePrivacy', 1)
  void emitPageEvent(topPage.value!, 'show', undefined)
  await respond('cancelCalmPage', { countDown: 2 })
  await advanceTime(2100)
  expect(getCurrentRoute()).toBe(LOGIN_PAGE)
  expect(storage.keys()).toEqual([])
})
