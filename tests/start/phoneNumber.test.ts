import { afterEach, expect, test, vi } from 'vitest'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

const HOME = 'pages/index/Index'
const PHONE_BINDING = 'pages/profile/login/Login'

afterEach(() => vi.useRealTimers())

test('keeps what is known about the phone number if the settings require a login', async () => {
  await startPackagedApp({ localStorage: { isBindTel: 1 } })
  vi.stubGlobal('fetch', async () => Response.json({ code: 9, msg: '无token信息' }))
  const { refreshAndRequirePhone } = await import('@/services/bindPhone')
  await expect(refreshAndRequirePhone()).rejects.toThrow()
  expect(localStorage.getItem('isBindTel')).toBe('1')
})

test('doesn’t open the binding of a phone number if the settings require a login', async () => {
  const app = await startPackagedApp()
  await app.getPagesAfter(3000)
  vi.stubGlobal('fetch', async () => Response.json({ code: 9, msg: '无token信息' }))
  const { goBindPhone } = await import('@/services/bindPhone')
  await goBindPhone()
  expect(await app.getPagesAfter(0)).toEqual([HOME])
  expect(localStorage.getItem('isBindTel')).toBeNull()
})

test('opens the binding of a phone number if the server rejects the settings for any other reason', async () => {
  const app = await startPackagedApp({ responseCodes: { '/settings': 1 } })
  await app.getPagesAfter(3000)
  const { goBindPhone } = await import('@/services/bindPhone')
  await goBindPhone()
  expect(await app.getPagesAfter(0)).toEqual([HOME, PHONE_BINDING])
  expect(localStorage.getItem('isBindTel')).toBe('0')
  expect(localStorage.getItem('isToPhoned')).toBe('1')
})

test.each<{ case: string; options: StartOptions; mayContinue: boolean; isPromptShown: boolean }>([
  {
    case: 'lets an iOS guest continue',
    options: { os: 'ios', isLoggedIn: false },
    mayContinue: true,
    isPromptShown: false,
  },
  { case: 'asks a user for a phone number', options: { os: 'ios' }, mayContinue: false, isPromptShown: true },
  { case: 'stops an Android guest', options: { isLoggedIn: false }, mayContinue: false, isPromptShown: false },
])('$case where guests may browse', async ({ options, mayContinue, isPromptShown }) => {
  await startPackagedApp(options)
  const { requireLoginAndPhone, phonePrompt } = await import('@/store/gate')
  expect(requireLoginAndPhone({ allowIosGuestBrowse: true })).toBe(mayContinue)
  expect(phonePrompt.isShown).toBe(isPromptShown)
})
