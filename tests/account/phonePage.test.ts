import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
import { usePhonePage } from '@/features/account/phone/usePhonePage'
import { dismissCurrentDialog, feedback } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { session, setBindTel } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/** The page on which a user without a phone number binds one to their account. */

vi.mock('@/services/login', async (importOriginal) => ({
  ...(await importOriginal<typeof import('@/services/login')>()),
  leaveLoginPages: vi.fn(),
}))
const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()

const NEW_PHONE = '13912345678'
/** The page closes this long after the number was bound. */
const LEAVE_DELAY_MS = 1500
const PHONE_IS_TAKEN = { code: 1, msg: '该手机号已注册' }

async function openPage() {
  vi.mocked(leaveLoginPages).mockClear()
  const storesCountryCode = true
  const phonePage = await runInPage(() => usePhonePage(storesCountryCode), { query: BIND_PHONE_QUERY })
  setBindTel(false)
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
    const { form, confirm } = await openPage()
    form.areaCode = areaCode
    // Another country clears the code.
    await nextTick()
    Object.assign(form, { telNumber, codeNumber })
    await confirm()
    expect(feedback.toast?.text).toBe(expected)
    expect(getPendingEndpoints()).toEqual([])
  },
)

test('no code is sent to a number that belongs to another account', async () => {
  const { form, sms } = await openPage()
  form.telNumber = NEW_PHONE
  void sms.sendCode()
  await respondWithEnvelope('checkUserPhoneNotExists', PHONE_IS_TAKEN)
  await respond('settings', { telephone: '13800000000' })
  expect(getPendingEndpoints()).toEqual([])
  expect(sms.isLocked).toBe(false)
  expect(feedback.dialogs.at(-1)?.title).toBe('该手机号已注册')
  dismissCurrentDialog()
  await advanceTime()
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
  const { form, confirm } = await openPage()
  Object.assign(form, { telNumber: NEW_PHONE, codeNumber: '1234' })
  void confirm()
  await respond('bindTel', { flag: false, promptMessage: '已被绑定' })
  expect(feedback.toast?.text).toBe('已被绑定')
  expect(session.isBindTel).toBe(0)
  expect(session.userinfo.telephone).toBeUndefined()

  void confirm()
  await respond('bindTel', { flag: true })
  expect(session.isBindTel).toBe(1)
  expect(session.userinfo.telephone).toBe(NEW_PHONE)
})

test('a number that was bound is not sent again, and the page closes once', async () => {
  const { form, confirm } = await openPage()
  Object.assign(form, { telNumber: NEW_PHONE, codeNumber: '1234' })
  void confirm()
  await respond('bindTel', { flag: true })
  void confirm()
  await advanceTime(LEAVE_DELAY_MS)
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
  await advanceTime(LEAVE_DELAY_MS)
  expect(leaveLoginPages).toHaveBeenCalledOnce()
})
