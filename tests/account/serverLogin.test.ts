/** How the mock server checks phone numbers, passwords and WeChat accounts. */

import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, getSmsCodes } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

let db: Database
beforeEach(() => {
  db = new Database()
})

/** Requests an SMS, and returns the code from it. */
async function requestSmsCode(phone: { telephone: string }): Promise<string> {
  await createApiClient('guest', db)('sendCodeH5App', phone)
  return getSmsCodes(db).get(phone.telephone)!.code
}

describe('a phone number from Singapore', () => {
  const PHONE = { telephone: '90001111', countryCode: '65' }
  const PASSWORD = '135790'
  const OTHER_PASSWORD = '111111'

  const setPassword = (password: string, smsCode: string) =>
    createApiClient('guest', db)('forgetThePassword', { ...PHONE, checkCode: password, code: smsCode })
  // All three requests that accept a password send it in the field `checkCode`.
  const bindPhone = (password: string) =>
    createApiClient('newUser', db)('newBindTel', { ...PHONE, checkCode: password })
  const changePhone = (password: string) =>
    createApiClient('newUser', db)('setUserTelephoneNumber', { ...PHONE, checkCode: password })
  const logIn = (password: string) => createApiClient('guest', db)('telLoginApp', { ...PHONE, checkCode: password })

  async function expectPasswordRejected(password: string) {
    for (const sendPassword of [bindPhone, changePhone, logIn]) {
      await expect(sendPassword(password)).rejects.toMatchObject({ msg: '手机号或密码错误' })
    }
  }

  test('a number from Singapore gets its password only with the code from an SMS, which is valid once', async () => {
    const smsCode = await requestSmsCode(PHONE)
    await expect(setPassword(PASSWORD, '0000')).rejects.toMatchObject({ msg: '验证码有误' })
    await expectPasswordRejected(PASSWORD)

    await setPassword(PASSWORD, smsCode)
    await expect(setPassword(OTHER_PASSWORD, smsCode)).rejects.toMatchObject({ msg: '验证码有误' })
    await expectPasswordRejected(OTHER_PASSWORD)
  })

  test('a number from Singapore can be bound with its password, and then used to log in', async () => {
    await setPassword(PASSWORD, await requestSmsCode(PHONE))
    expect(await bindPhone(PASSWORD)).toMatchObject({ flag: true })
    await changePhone(PASSWORD)
    const { userId } = getSeedUser(db, 'newUser')
    expect((await logIn(PASSWORD)).userinfo).toMatchObject({ userId, ...PHONE })
  })

  test('a number from Singapore cannot be bound to a second account', async () => {
    await setPassword(PASSWORD, await requestSmsCode(PHONE))
    await bindPhone(PASSWORD)
    const response = await createApiClient('customer', db)('newBindTel', { ...PHONE, checkCode: PASSWORD })
    expect(response).toMatchObject({ flag: false })
    const availabilityCheck = createApiClient('guest', db)('checkUserPhoneNotExists', PHONE)
    await expect(availabilityCheck).rejects.toMatchObject({ msg: '该手机号已注册' })
  })
})

test('a guest cannot bind a phone number, and the code from the SMS remains valid', async () => {
  const telephone = '13912345678'
  const checkCode = await requestSmsCode({ telephone })
  const callApi = createApiClient('guest', db)
  await expect(callApi('newBindTel', { telephone, checkCode })).rejects.toMatchObject({ msg: '请先登录' })
  await callApi('telLoginApp', { telephone, checkCode })
})

test('a WeChat account can only be linked with its ids', async () => {
  const user = getSeedUser(db, 'newUser')
  const request = createApiClient('newUser', db)('appBindWx', { nickName: '小鹿' })
  await expect(request).rejects.toMatchObject({ msg: '微信授权信息不完整' })
  expect(user.nickName).not.toBe('小鹿')
})

test('a user who links a WeChat account without a name and picture keeps their own', async () => {
  const { nickName, headImgUrl } = getSeedUser(db, 'newUser')
  await createApiClient('newUser', db)('appBindWx', { openId: 'o', unionId: 'u', nickName: '', headImgUrl: '' })
  expect(getSeedUser(db, 'newUser')).toMatchObject({ unionId: 'u', nickName, headImgUrl })
})
