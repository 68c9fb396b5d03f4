import { afterEach, expect, test, vi } from 'vitest'
import { saveToAlbum } from '@/platform/album'
import { openAppSettings } from '@/platform/androidPermissions'
import { appShown, watchAppState } from '@/platform/appState'
import { appleProducts, finishApple, payWithApple, restoreApple, type AppleTransaction } from '@/platform/applePay'
import type { PhoneBridge } from '@/platform/bridge'
import { cameraDenied } from '@/platform/camera'
import { copyText } from '@/platform/clipboard'
import { base64ToFile } from '@/platform/files'
import { onKeyboardHeight } from '@/platform/keyboard'
import { pickVideo } from '@/platform/mediaPicker'
import { networkType, onNetwork, onNetworkType } from '@/platform/network'
import { notificationsAllowed, openNotificationSettings } from '@/platform/notifications'
import { lockOrientation } from '@/platform/orientation'
import { payWithAlipay } from '@/platform/payment'
import { dial } from '@/platform/phoneCall'
import { pushClientId } from '@/platform/push'
import { askForRating } from '@/platform/rating'
import { isInstalled, keepToken, openUrl, privacyConsent, quit, setPrivacyConsent } from '@/platform/runtime'
import { scanPicture } from '@/platform/scanner'
import { standIns } from '@/platform/standIn'
import { setStatusBarText } from '@/platform/statusBar'
import { systemInfo } from '@/platform/system'
import { oauthProviders, wechatLogin, wechatProfile } from '@/platform/wechat'
import { hasUserProfile, wechatLoginCode, wechatUserInfo, wechatUserProfile } from '@/platform/wechatApplet'

/** In the packaged app each capability goes to the phone, and none to its stand-in. The larger ones have own tests. */

function fakePhone(answer?: unknown) {
  const call = vi.fn(async () => answer)
  const listeners = new Map<string, (detail?: unknown) => void>()
  function on(name: string, heard: (detail?: unknown) => void) {
    listeners.set(name, heard)
    return () => listeners.delete(name)
  }
  window.velmoraBridge = { os: 'ios', call, on } as unknown as PhoneBridge
  return { call, listeners }
}
afterEach(() => delete window.velmoraBridge)

const record = { from: 'the phone' }
const video = { kind: 'video', count: 1, source: 'camera', compressed: true }

test.each<[name: string, run: () => unknown, sent?: unknown, answer?: unknown, result?: unknown]>([
  ['saveToAlbum', () => saveToAlbum('/a.png'), '/a.png'],
  ['openAppSettings', openAppSettings],
  ['appleProducts', () => appleProducts(['six']), ['six']],
  ['applePay', () => payWithApple('six'), 'six', record, record],
  ['appleRestore', restoreApple, undefined, [record], [record]],
  ['appleFinish', () => finishApple({ transactionIdentifier: '7' } as AppleTransaction), '7'],
  ['cameraAccess', cameraDenied, undefined, 'undecided', false],
  ['cameraAccess', cameraDenied, undefined, 'denied', true],
  ['copy', () => copyText('V1001', true), 'V1001', undefined, true],
  [
    'writeFile',
    () => base64ToFile('data:image/png;base64,QQ==', 'a.png'),
    { name: 'a.png', base64: 'QQ==' },
    '/a',
    '/a',
  ],
  ['pickMedia', () => pickVideo('camera'), video, [], []],
  ['networkType', networkType, undefined, '4g', '4g'],
  ['notificationsAllowed', notificationsAllowed, undefined, false, false],
  ['openNotificationSettings', openNotificationSettings],
  ['lockOrientation', () => lockOrientation('any'), 'any'],
  ['payWithAlipay', () => payWithAlipay('signed'), 'signed', 'unknown', 'unknown'],
  ['dial', () => dial('10086'), '10086'],
  ['pushClientId', pushClientId, undefined, '', ''],
  ['appRating', askForRating],
  ['isInstalled', () => isInstalled('alipay'), 'alipay', false, false],
  ['openUrl', () => openUrl('https://a.example'), 'https://a.example'],
  ['privacyConsent', privacyConsent, undefined, true, true],
  ['setPrivacyConsent', () => setPrivacyConsent(false), false],
  ['keepToken', () => keepToken(''), ''],
  ['quit', quit],
  ['scanPicture', () => scanPicture('/a.png'), '/a.png', '', undefined],
  ['statusBarText', () => setStatusBarText('light'), 'light'],
  ['systemInfo', systemInfo, undefined, record, record],
  ['oauthProviders', oauthProviders, undefined, [], []],
  ['wechatLogin', wechatLogin],
  ['wechatProfile', wechatProfile, undefined, record, record],
  ['wechatHasUserProfile', hasUserProfile, undefined, false, false],
  ['wechatLoginCode', wechatLoginCode, undefined, 'code', 'code'],
  ['wechatUserProfile', () => wechatUserProfile('登录'), '登录', record, record],
  ['wechatUserInfo', wechatUserInfo, undefined, record, record],
])('%s', async (name, run, sent, answer, result) => {
  const { call } = fakePhone(answer)
  expect(await run()).toEqual(result)
  expect([call.mock.calls, standIns.length]).toEqual([[[name, sent]], 0])
})

test.each([
  ['itms-apps://itunes.apple.com/app/id1', 1],
  ['javascript://%0Aalert(1)', 0],
  [' javascript:alert(1)//https://a.example', 0],
  ['data:text/html,<script>alert(1)</script>', 0],
  ['file:///data/data', 0],
])('%s is opened %i times', (address, times) => {
  const { call } = fakePhone()
  openUrl(address)
  expect(call).toHaveBeenCalledTimes(times)
})

test('what the phone tells reaches those who listen, until they stop', () => {
  const { listeners } = fakePhone()
  const heard = vi.fn()
  const stops = [onKeyboardHeight(heard), onNetworkType(heard)]
  onNetwork(heard)
  watchAppState()
  for (const [name, detail] of Object.entries({ keyboard: 280, networkType: '4g', network: false, appHide: undefined }))
    listeners.get(name)!(detail)
  expect([heard.mock.calls.flat(), appShown()]).toEqual([[280, '4g', false], false])

  stops.forEach((stop) => stop())
  expect([...listeners.keys()]).toEqual(['network', 'appShow', 'appHide'])
})
