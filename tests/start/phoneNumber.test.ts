/** Whether the app knows that the account has a phone number. The server sends this with the user's settings. */

import { expect, test, vi } from 'vitest'
import { HOME, PHONE_BINDING } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

/** Storage key: 1 if a phone number is bound to the account, 0 if there is none. */
const HAS_PHONE_KEY = 'isBindTel'

/** Storage key: 1 after the app has sent the user to the page that binds a phone number. */
const WAS_SENT_TO_BINDING_KEY = 'isToPhoned'

/** Makes the server reject all requests. The app recognizes a missing login by this message. */
const stubMissingLogin = () => vi.stubGlobal('fetch', async () => Response.json({ code: 9, msg: '无token信息' }))

test('the app still knows that a phone number is bound if the user has to log in before the settings load', async () => {
  await startPackagedApp({ storedValues: { [HAS_PHONE_KEY]: 1 } })
  stubMissingLogin()
  const { refreshAndRequirePhone } = await import('@/services/bindPhone')
  await expect(refreshAndRequirePhone()).rejects.toThrow('无token信息')
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBe('1')
})

test('the app doesn’t ask for a phone number if the user has to log in first', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  stubMissingLogin()
  const { startPhoneBinding } = await import('@/services/bindPhone')
  await startPhoneBinding()
  await app.settle()
  expect(app.getPages()).toEqual([HOME])
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBeNull()
})

test('the page that binds a phone number opens if the server rejects the request for the settings', async () => {
  const app = await startPackagedApp({ responseCodes: { '/settings': 1 } })
  await app.waitUntilStarted()
  const { startPhoneBinding } = await import('@/services/bindPhone')
  await startPhoneBinding()
  await app.settle()
  expect(app.getPages()).toEqual([HOME, PHONE_BINDING])
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBe('0')
  expect(localStorage.getItem(WAS_SENT_TO_BINDING_KEY)).toBe('1')
})

test('the page that binds a phone number opens even if the app still believes that there is a number', async () => {
  const app = await startPackagedApp({ responseCodes: { '/settings': 1 }, storedValues: { [HAS_PHONE_KEY]: 1 } })
  await app.waitUntilStarted()
  const { startPhoneBinding } = await import('@/services/bindPhone')
  await startPhoneBinding()
  await app.settle()
  expect(app.getPages()).toEqual([HOME, PHONE_BINDING])
})

test('the page that binds a phone number opens only once if the user taps twice while the server is slow', async () => {
  const app = await startPackagedApp({ responseCodes: { '/settings': 1 } })
  await app.waitUntilStarted()
  const { startPhoneBinding } = await import('@/services/bindPhone')
  await Promise.all([startPhoneBinding(), startPhoneBinding()])
  await app.settle()
  expect(app.getPages()).toEqual([HOME, PHONE_BINDING])
})
