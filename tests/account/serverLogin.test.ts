/** How the mock server checks phone numbers, passwords and WeChat accounts. */

import { describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, getUsers } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** Requests an SMS, and returns the code from it. */
async function requestSmsCode(db: Database, phone: { telephone: string }): Promise<string> {
  await createApiClient('guest', db)('sendCodeH5App', phone)
  return getUsers(db).smsCodes.get(phone.telephone)!.code
}

describe('a phone number from Singapore', () => {
  const PHONE = { telephone: '90001111', countryCode: '65' }
  const PASSWORD = '135790'
  const OTHER_PASSWORD = '111111'

  /**
   * All requests that accept a password, in the field `checkCode`. A user without this phone number binds it, and a
   * guest logs in with it.
   */
  const createPasswordRequests = (db: Database, password: string) => [
    () => createApiClient('newUser', db)('newBindTel', { ...PHONE, checkCode: password }),
    () => createApiClient('newUser', db)('setUserTelephoneNumber', { ...PHONE, checkCode: password }),
    () => createApiClient('guest', db)('telLoginApp', { ...PHONE, checkCode: password }),
  ]
  async function expectAccepted(db: Database, password: string) {
    for (const sendPassword of createPasswordRequests(db, password)) await sendPassword()
  }
  async function expectRejected(db: Database, password: string) {
    for (const sendPassword of createPasswordRequests(db, password)) {
      await expect(sendPassword()).rejects.toMatchObject({ msg: '手机号或密码错误' })
    }
  }
  const setPassword = (db: Database, password: string, smsCode: string) =>
    createApiClient('guest', db)('forgetThePassword', { ...PHONE, checkCode: password, code: smsCode })

  test('gets its password only with the code from an SMS, which is valid once', async () => {
    const db = new Database()
    const smsCode = await requestSmsCode(db, PHONE)
    await expect(setPassword(db, PASSWORD, '0000')).rejects.toMatchObject({ msg: '验证码有误' })
    await expectRejected(db, PASSWORD)

    await setPassword(db, PASSWORD, smsCode)
    await expect(setPassword(db, OTHER_PASSWORD, smsCode)).rejects.toMatchObject({ msg: '验证码有误' })
    await expectRejected(db, OTHER_PASSWORD)
    await expectAccepted(db, PASSWORD)
    expect(getSeedUser(db, 'newUser')).toMatchObject(PHONE)
  })

  test('can not be bound to a second account', async () => {
    const db = new Database()
    await setPassword(db, PASSWORD, await requestSmsCode(db, PHONE))
    await createApiClient('newUser', db)('newBindTel', { ...PHONE, checkCode: PASSWORD })
    const response = await createApiClient('customer', db)('newBindTel', { ...PHONE, checkCode: PASSWORD })
    expect(response).toMatchObject({ flag: false })
    const availabilityCheck = createApiClient('guest', db)('checkUserPhoneNotExists', PHONE)
    await expect(availabilityCheck).rejects.toMatchObject({ msg: '该手机号已注册' })
  })
})

test('a guest can not bind a phone number, and the code from the SMS remains valid', async () => {
  const db = new Database()
  const telephone = '13912345678'
  const checkCode = await requestSmsCode(db, { telephone })
  const callApi = createApiClient('guest', db)
  await expect(callApi('newBindTel', { telephone, checkCode })).rejects.toMatchObject({ msg: '请先登录' })
  await callApi('telLoginApp', { telephone, checkCode })
})

test('a WeChat account can only be linked with its ids', async () => {
  const db = new Database()
  const user = getSeedUser(db, 'newUser')
  const linkAccount = createApiClient('newUser', db)('appBindWx', { nickName: '小鹿' })
  await expect(linkAccount).rejects.toMatchObject({ msg: '微信授权信息不完整' })
  expect(user.nickName).not.toBe('小鹿')
})
