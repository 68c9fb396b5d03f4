/** Tests the page on which a user without a phone number binds one to their account. */

import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
import { usePhonePage } from '@/features/account/phone/usePhonePage'
import { topPage } from '@/navigation'
import { cancelDialogOrActionSheet, feedback, MESSAGE_READING_MS } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { session, setHasPhone } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

vi.mock('@/services/login', async (importOriginal) => ({
  ...(await importOriginal<typeof import('@/services/login')>()),
  leaveLoginPages: vi.fn(),
}))
const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()

const NEW_PHONE = '13912345678'
const PHONE_IS_TAKEN = { code: 1, msg: '该手机号已注册' }

// All tests share one app, so a dialog would stay open for the next test.
afterEach(async () => {
  cancelDialogOrActionSheet()
  await advanceTime()
})

async function openPage() {
  vi.mocked(leaveLoginPages).mockClear()
  const phonePage = await runInPage(() => usePhonePage({ storesCountryCode: true }), { query: BIND_PHONE_QUERY })
  setHasPhone(false) // `runInPage` logs in a user who has a phone number.
  return phonePage
}

test.each([
  { country: 'China', areaCode: '86', telNumber: '', codeNumber: '', expected: '请输入手机号码' },
  { country: 'China', areaCode: '86', telNumber: '1', codeNumber: '', expected: '验证码不能为空' },
  { country: 'China', areaCode: '86', telNumber: '1', codeNumber: '123', expected: '验证码格式不正确' },
  { country: 'Singapore', areaCode: '65', telNumber: '1', codeNumber: '', expected: '密码不能为空' },
  { country: 'Singapore', areaCode: '65', telNumber: '1', codeNumber: '12345', expected: '密码格式不正确' },
])(
  'for $country, the number "$telNumber" with the code or password "$codeNumber" is not sent: $expected',
  async ({ areaCode, telNumber, codeNumber, expected }) => {
    const { form, submitForm } = await openPage()
    form.areaCode = areaCode
    // Changing between a code and a password clears the field, on the next tick.
    await nextTick()
    Object.assign(form, { telNumber, codeNumber })
    await submitForm()
    expect(feedback.toast?.text).toBe(expected)
    expect(getPendingEndpoints()).toEqual([])
  },
)

test('no code is sent to a number that belongs to another account', async () => {
  const { form, sms } = await openPage()
  form.telNumber = NEW_PHONE
  void sms.sendCode()
  await respondWithEnvelope('checkUserPhoneNotExists', PHONE_IS_TAKEN)
  // The page asks for the user's own number, because that may be the one that is taken.
  await respond('settings', { telephone: '13800000000' })
  expect(getPendingEndpoints()).toEqual([])
  expect(sms.isLocked).toBe(false)
  expect(feedback.dialogs.at(-1)?.title).toBe('该手机号已注册')
})

test('the page for the password gets the number that was checked, even if the user has changed it since', async () => {
  const { form, setPassword } = await openPage()
  Object.assign(form, { areaCode: '65', telNumber: '81230000' })
  void setPassword()
  await advanceTime()
  form.telNumber = '8123'
  await respond('checkUserPhoneNotExists')
  expect(topPage.value?.query).toEqual({ phoneCode: '65', phone: '81230000' })
})

test('after a code was sent, the button counts from 60 to 0', async () => {
  const { form, sms } = await openPage()
  form.telNumber = NEW_PHONE
  void sms.sendCode()
  await respond('checkUserPhoneNotExists')
  await respond('loginSendVerifyCode')
  expect(sms.label).toBe('60s后重新获取')
  await advanceTime(1000)
  expect(sms.label).toBe('59s后重新获取')
  await advanceTime(59_000)
  expect(sms.label).toBe('0s后重新获取')
  await advanceTime(1000)
  expect(sms.label).toBe('发送验证码')
})

test('a number that the server rejects is not stored, and the user can try again', async () => {
  const { form, submitForm } = await openPage()
  Object.assign(form, { telNumber: NEW_PHONE, codeNumber: '1234' })
  void submitForm()
  await respond('bindTel', { flag: false, promptMessage: '已被绑定' })
  expect(feedback.toast?.text).toBe('已被绑定')
  expect(session.isBindTel).toBe(0)
  expect(session.userinfo.telephone).toBeUndefined()

  void submitForm()
  await respond('bindTel', { flag: true })
  expect(session.isBindTel).toBe(1)
  expect(session.userinfo.telephone).toBe(NEW_PHONE)
})

test('a number that was bound is not sent again, and the page closes once', async () => {
  const { form, submitForm } = await openPage()
  Object.assign(form, { telNumber: NEW_PHONE, codeNumber: '1234' })
  void submitForm()
  await respond('bindTel', { flag: true })
  void submitForm()
  await advanceTime(MESSAGE_READING_MS)
  expect(getPendingEndpoints()).toEqual([])
  expect(leaveLoginPages).toHaveBeenCalledOnce()
})

test("the user's own number counts as bound, although the server says that it is taken", async () => {
  const { form, sms } = await openPage()
  form.telNumber = NEW_PHONE
  void sms.sendCode()
  await respondWithEnvelope('checkUserPhoneNotExists', PHONE_IS_TAKEN)
  await respond('settings', { telephone: NEW_PHONE })
  expect(feedback.toast?.text).toBe('您已绑定该手机号')
  expect(session.isBindTel).toBe(1)
  await advanceTime(MESSAGE_READING_MS)
  expect(leaveLoginPages).toHaveBeenCalledOnce()
})
