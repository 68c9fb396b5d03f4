import { expect, test } from 'vitest'
import { DAILY_FAN_SUMMARY, type AccountSettings } from '@/apis/records/account'
import { topPage } from '@/navigation'
import { FAN_NOTIFICATIONS, PHONE_VISIBILITY } from '@/pages/profile/mySetting/settingToggles'
import { useSettings } from '@/pages/profile/mySetting/useSettings'
import { feedback } from '@/platform/feedback'
import { LOGIN_PAGE } from '@/store/loginPage'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()

const FANS_ON: AccountSettings = { pushSetup: { pushFans: 1 } }
const FANS_OFF: AccountSettings = { pushSetup: { pushFans: DAILY_FAN_SUMMARY } }

async function openSettings(stored: AccountSettings) {
  const settings = await runInPage(useSettings)
  await respond('aboutus', stored)
  return settings
}

test("the server's flags may be strings, but the phone number is only visible if its flag is a number", async () => {
  const { isOn } = await openSettings({ pushSetup: { pushFans: '1' }, userinfo: { otherCanSeetelephone: '1' } })
  expect(isOn(FAN_NOTIFICATIONS)).toBe(true)
  expect(isOn(PHONE_VISIBILITY)).toBe(false)
})

test('several quick changes are sent one after the other, and a rejected one is undone at once', async () => {
  const { isOn, changeSetting } = await openSettings(FANS_ON)
  for (const newValue of [false, true, false]) void changeSetting(FAN_NOTIFICATIONS, newValue)
  await advanceTime()
  expect(isOn(FAN_NOTIFICATIONS)).toBe(false)
  expect(getPendingEndpoints()).toEqual(['pushFansSetup'])

  expect(await respond('pushFansSetup', true)).toMatchObject({ pushFans: String(DAILY_FAN_SUMMARY) })
  expect(await respond('pushFansSetup', true)).toMatchObject({ pushFans: '1' })
  expect(isOn(FAN_NOTIFICATIONS), 'the switch shows the latest change, which is still pending').toBe(false)

  await respondWithEnvelope('pushFansSetup', { code: 1, msg: '设置有误' })
  expect(isOn(FAN_NOTIFICATIONS)).toBe(true)
  expect(feedback.toast?.text).toBe('更改设置失败')
})

test('after a lost response, the stored settings show that the change was successful', async () => {
  const { isOn, changeSetting } = await openSettings(FANS_ON)
  void changeSetting(FAN_NOTIFICATIONS, false)
  await loseResponse('pushFansSetup')
  await respond('aboutus', FANS_OFF)
  expect(isOn(FAN_NOTIFICATIONS)).toBe(false)
  expect(feedback.toast?.text).toBe('已关闭')
})

test('a change that requires a login opens the login page', async () => {
  const { changeSetting } = await openSettings(FANS_OFF)
  void changeSetting(FAN_NOTIFICATIONS, true)
  await respondWithEnvelope('pushFansSetup', { code: 9, msg: '无token信息' })
  expect(topPage.value?.path).toBe(LOGIN_PAGE)
})
