/** Tests the switches on the page with the user's settings. */

import { expect, test } from 'vitest'
import { DAILY_FAN_SUMMARY, type AccountSettings } from '@/apis/records/account'
import { topPage } from '@/navigation'
import { FAN_NOTIFICATIONS, PHONE_VISIBILITY } from '@/pages/profile/mySetting/settingToggles'
import { useSettings } from '@/pages/profile/mySetting/useSettings'
import { feedback } from '@/platform/feedback'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()

const FAN_NOTIFICATIONS_ON: AccountSettings = { pushSetup: { pushFans: 1 } }
const FAN_NOTIFICATIONS_OFF: AccountSettings = { pushSetup: { pushFans: DAILY_FAN_SUMMARY } }

/** Opens the page. The endpoint `aboutus` sends the settings that the server has stored. */
async function openSettings(stored: AccountSettings) {
  const settings = await runInPage(useSettings)
  await respond('aboutus', stored)
  return settings
}

test("the server's flags may be strings, except for the flag that makes the phone number visible", async () => {
  const { isOn } = await openSettings({ pushSetup: { pushFans: '1' }, userinfo: { otherCanSeetelephone: '1' } })
  expect(isOn(FAN_NOTIFICATIONS)).toBe(true)
  expect(isOn(PHONE_VISIBILITY)).toBe(false)
})

test('several quick changes are sent one after the other, and a rejected one is undone immediately', async () => {
  const { isOn, changeSetting } = await openSettings(FAN_NOTIFICATIONS_ON)
  void changeSetting(FAN_NOTIFICATIONS, false)
  void changeSetting(FAN_NOTIFICATIONS, true)
  void changeSetting(FAN_NOTIFICATIONS, false)
  await advanceTime() // The app sends the first request.
  expect(isOn(FAN_NOTIFICATIONS)).toBe(false)
  expect(getPendingEndpoints()).toEqual(['pushFansSetup'])

  const firstRequest = await respond('pushFansSetup', true)
  expect(firstRequest).toMatchObject({ pushFans: String(DAILY_FAN_SUMMARY) })
  const secondRequest = await respond('pushFansSetup', true)
  expect(secondRequest).toMatchObject({ pushFans: '1' })
  expect(isOn(FAN_NOTIFICATIONS), 'the switch shows the latest change, which is still pending').toBe(false)

  // The server rejects the third change, so the switch returns to the second one.
  await respondWithEnvelope('pushFansSetup', { code: 1, msg: '设置有误' })
  expect(isOn(FAN_NOTIFICATIONS)).toBe(true)
  expect(feedback.toast?.text).toBe('更改设置失败')
})

test('after a lost response, the stored settings show that the change was successful', async () => {
  const { isOn, changeSetting } = await openSettings(FAN_NOTIFICATIONS_ON)
  void changeSetting(FAN_NOTIFICATIONS, false)
  await loseResponse('pushFansSetup')
  await respond('aboutus', FAN_NOTIFICATIONS_OFF)
  expect(isOn(FAN_NOTIFICATIONS)).toBe(false)
  expect(feedback.toast?.text).toBe('已关闭')
})

test('after a lost response, the user is not told about a change that they have undone meanwhile', async () => {
  const { isOn, changeSetting } = await openSettings(FAN_NOTIFICATIONS_ON)
  void changeSetting(FAN_NOTIFICATIONS, false)
  void changeSetting(FAN_NOTIFICATIONS, true)
  await loseResponse('pushFansSetup')
  await respond('pushFansSetup', true)
  await respond('aboutus', FAN_NOTIFICATIONS_ON)
  expect(isOn(FAN_NOTIFICATIONS)).toBe(true)
  expect(feedback.toast?.text, 'the message about the second change').toBe('已开启')
})

test('a change that requires a login opens the login page', async () => {
  const { changeSetting } = await openSettings(FAN_NOTIFICATIONS_OFF)
  void changeSetting(FAN_NOTIFICATIONS, true)
  // Whatever the code is, this message says that the login is missing.
  await respondWithEnvelope('pushFansSetup', { code: 9, msg: '无token信息' })
  expect(topPage.value?.path).toBe(LOGIN_PAGE)
})
