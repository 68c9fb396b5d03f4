/** Tests the login with a phone number and the code from an SMS. */

import { expect, test } from '../support/app.ts'
import { fillLoginForm } from '../support/logIn.ts'
import { getSentFields, readLocalStorage, tap, tapOnScreen } from '../support/pageActions.ts'
import { HOME_URL, MAIN_USER_PHONE, readSmsCode } from './loginActions.ts'

test('the login page accepts a pasted phone number', async ({ startApp }) => {
  const page = await startApp()
  const phoneField = page.getByPlaceholder('请输入手机号码')
  // `fill` sets the whole text at once, as pasting does, instead of key by key. The country code,
  // the spaces and the hyphen must disappear, which leaves 13800001000.
  await phoneField.fill('+86 138 0000-1000')
  await expect(phoneField).toHaveValue(MAIN_USER_PHONE)
})

test('the login is stored on the phone, with a backup of its token', async ({ startApp, server }) => {
  const page = await startApp()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  await tap(page, '登录')
  await expect(page).toHaveURL(HOME_URL)
  expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: MAIN_USER_PHONE })
  expect(await readLocalStorage(page, 'isBindTel')).toBe(1)
  const token = await readLocalStorage(page, 'token')
  // The backup is an object that holds the token, and `toMatchObject` ignores any other fields in
  // it.
  const backup = await readLocalStorage(page, 'runtime:token')
  expect(backup).toMatchObject({ token })
})

test('no SMS is sent to an invalid phone number', async ({ startApp, server }) => {
  const page = await startApp()
  // Has the usual eleven digits, so its length can't be the reason for the refusal. It differs
  // from the number pasted above only in the second digit, 0 instead of 3.
  await page.getByPlaceholder('请输入手机号码').fill('10800001000')
  await tap(page, '获取验证码')
  await expect(page.getByRole('status')).toHaveText('请输入正确的手机号')
  expect(getSentFields(server, 'loginSendVerifyCode')).toEqual([])
})

test('after each kind of failure, the user sees a message and can try again with the same input', async ({
  startApp,
  server,
}) => {
  const page = await startApp()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  const codeField = page.getByPlaceholder('请输入验证码')
  // Remembered so that each failure can be checked for leaving the code in its field.
  const code = await codeField.inputValue()

  // Expects the fields to be filled in already, and checks that they still are afterwards. That is
  // why the failures can follow one another without any new input. It also waits until 登录中 is
  // gone, so that the next attempt doesn't start during the previous one.
  async function expectFailure(message: string) {
    await tap(page, '登录')
    await expect(page.getByText(message)).toBeVisible()
    await expect(page.getByText('登录中')).toHaveCount(0)
    await expect(page.getByPlaceholder('请输入手机号码')).toHaveValue(MAIN_USER_PHONE)
    await expect(codeField).toHaveValue(code)
  }

  // While offline, the request fails in the browser and never reaches the server.
  await page.context().setOffline(true)
  await expectFailure('网络异常')
  await page.context().setOffline(false)

  // A failed HTTP status, a body that is not JSON, and an error that the server reports in a
  // well-formed response. The messages are only parts of what is shown, because `getByText` also
  // finds longer texts.
  const FAILURES = [
    { response: { status: 500 }, message: 'HTTP:状态码异常' },
    { response: { body: '<html>' }, message: '数据有误' },
    { response: { code: 1, msg: '验证码已过期，请重新获取' }, message: '验证码已过期' },
  ]
  for (const { response, message } of FAILURES) {
    server.overrideNextResponse('telLoginApp', response)
    await expectFailure(message)
  }

  // Uses the code from the beginning of the test, so none of the failures may have used it up.
  await tap(page, '登录')
  await expect(page).toHaveURL(HOME_URL)
})

test('after a lost response, the user can request a new code immediately', async ({ startApp, server, getToasts }) => {
  const page = await startApp()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  // The server carries out the login, but its answer never arrives. The code is then used up,
  // which is why the second tap is told that it is wrong.
  server.overrideNextResponse('telLoginApp', { dropResponse: true })
  await tap(page, '登录')
  await expect.poll(getToasts).toContain('网络异常，请稍后再试!')
  await tap(page, '登录')
  await expect.poll(getToasts).toContain('验证码有误。刚才网络异常，请重新获取验证码')

  await tap(page, '重新获取')
  // The countdown shows that the new request went through. Reading the SMS before that could
  // return the old code.
  await expect(page.getByText('后重新获取')).toBeVisible()
  await page.getByPlaceholder('请输入验证码').fill(readSmsCode(server, MAIN_USER_PHONE))
  await tap(page, '登录')
  await expect(page).toHaveURL(HOME_URL)
})

test('a code can be requested once a minute', async ({ startApp, server, page }) => {
  await page.clock.install() // The clock has to be replaced before the app starts.
  await startApp()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  await page.clock.runFor(10_000) // Too early for another code.
  // About 50 of the 60 seconds are left, so the button starts with two digits. Tapping it now only
  // opens a message.
  await tap(page, /^\d\d后重新获取/)
  await tapOnScreen(page, '知道了')
  await page.clock.runFor(50_000) // Now the minute is over.
  await tap(page, '重新获取')
  // The first request comes from `fillLoginForm`, the second from the last tap. A third would mean
  // that the early tap had sent one too.
  await expect.poll(() => getSentFields(server, 'loginSendVerifyCode').length).toBe(2)
})

test('the login page keeps its input when the server rejects an earlier request of the guest', async ({
  startApp,
  server,
  page,
}) => {
  // The app sends this request when it starts. The rejection arrives while the user fills in the form.
  server.overrideNextResponse('userFiring', { code: 403, msg: '请先登录', delayMs: 1000 })
  // Starts to wait before the app is opened, because a response that arrives earlier would be
  // missed. The promise is awaited only after the phone number has been filled in.
  const rejection = page.waitForResponse(/userFiring/)
  await startApp()
  const phoneField = page.getByPlaceholder('请输入手机号码')
  await phoneField.fill(MAIN_USER_PHONE)
  await rejection
  // The app must not react to the rejection, so there is nothing to wait for. This is long enough to open a page.
  await page.waitForTimeout(300)
  await expect(phoneField).toHaveValue(MAIN_USER_PHONE)
})

/** Runs in the browser. Fills its storage until not even one more character fits. */
function fillStorage() {
  // The large pieces fill most of the storage quickly, and the smaller ones fill what remains. The
  // size is part of the key, so that no round overwrites the entries of an earlier one.
  for (const size of [1_000_000, 10_000, 100, 1]) {
    try {
      // The loop has no condition of its own. It ends when `setItem` throws because the piece no
      // longer fits.
      for (let i = 0; ; i++) localStorage.setItem(`full${size}-${i}`, 'x'.repeat(size))
    } catch {
      // A shorter value may still fit.
    }
  }
}

test('a user whose phone has no free storage learns that the login will not last', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  // Comes after the form is filled in and before the login, so that it is the login that finds no
  // space. The home page must open nevertheless.
  await page.evaluate(fillStorage)
  await tap(page, '登录')
  await expect.poll(getToasts).toContain('手机存储空间不足，下次打开时需要重新登录')
  await expect(page).toHaveURL(HOME_URL)
})
