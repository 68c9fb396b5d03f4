/*
 * Checks that each platform function passes its request to the phone's bridge and turns the answer
 * into its own result. `fakePhone` puts a bridge on `window` that records calls, gives one fixed
 * answer and keeps the listeners, so a test can also speak for the phone. The functions look for
 * the bridge when they are called, which is why each test installs its own first. Further tests
 * cover which addresses may be opened, and how events reach listeners and stop doing so.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { saveToAlbum } from '@/platform/album'
import { openAppSettings } from '@/platform/androidPermissions'
import { isAppInForeground, watchAppState } from '@/platform/appState'
import {
  loadAppleProducts,
  finishApplePurchase,
  payWithApple,
  getUnfinishedApplePurchases,
  type AppleTransaction,
} from '@/platform/applePay'
import type { PhoneBridge } from '@/platform/bridge'
import { isCameraAccessDenied } from '@/platform/camera'
import { copyText } from '@/platform/clipboard'
import { base64ToFile } from '@/platform/files'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { pickVideo } from '@/platform/mediaPicker'
import { getNetworkType, onConnectionChange, onNetworkTypeChange } from '@/platform/network'
import { areNotificationsAllowed, openNotificationSettings } from '@/platform/notifications'
import { lockOrientation } from '@/platform/orientation'
import { payWithAlipay } from '@/platform/payment'
import { openDialer } from '@/platform/phoneCall'
import { getPushClientId } from '@/platform/push'
import { askForRating } from '@/platform/rating'
import { isInstalled, openUrl } from '@/platform/otherApps'
import { hasPrivacyConsent, setPrivacyConsent } from '@/platform/privacyConsent'
import { quit } from '@/platform/quit'
import { removeSessionBackup } from '@/platform/sessionBackup'
import { scanPicture } from '@/platform/scanner'
import { mockApps } from '@/platform/browser/mockApps'
import { setStatusBarTextColor } from '@/platform/statusBar'
import { getSystemInfo } from '@/platform/system'
import { getOauthProviders, logInWithWechat, getWechatProfile } from '@/platform/wechat'
import {
  supportsWechatUserProfile,
  getWechatLoginCode,
  requestWechatUserInfo,
  requestWechatUserProfile,
} from '@/platform/wechatApplet'

/** In the packaged app each capability calls the phone, and none its mock. The larger ones have tests of their own. */

function fakePhone(answer?: unknown) {
  // Gives the same answer to every call, so one fake suits a test that looks at a single
  // capability.
  const call = vi.fn(async () => answer)
  const listeners = new Map<string, (detail?: unknown) => void>()
  // Keeps one listener per event name, so a second one for the same name would replace the first.
  // The returned function removes it again, which the last test relies on.
  function on(name: string, heard: (detail?: unknown) => void) {
    listeners.set(name, heard)
    return () => listeners.delete(name)
  }
  // The fake has only the members used here, so the cast goes through `unknown`.
  window.velmoraBridge = { os: 'ios', call, on } as unknown as PhoneBridge
  return { call, listeners }
}
// The bridge is global, and one left behind would make the next test run against the wrong phone.
afterEach(() => delete window.velmoraBridge)

/**
 * The functions hand this record on as it is, so its content doesn't matter.
 */
const record = { from: 'the phone' }
const video = { kind: 'video', count: 1, source: 'camera', compressed: true }

// A row gives the name of the bridge call, the function to run, the value it should send, the
// phone's answer and the expected result. Values left out are `undefined`. Some rows show a
// conversion: `writeFile` gets the data URL without its prefix, as `QQ==`, and `cameraAccess`
// turns 'undecided' into false, since only 'denied' counts as denied.
test.each<[name: string, run: () => unknown, sent?: unknown, answer?: unknown, result?: unknown]>([
  ['saveToAlbum', () => saveToAlbum('/a.png'), '/a.png'],
  ['openAppSettings', openAppSettings],
  ['appleProducts', () => loadAppleProducts(['six']), ['six']],
  ['applePay', () => payWithApple('six'), 'six', record, record],
  ['appleRestore', getUnfinishedApplePurchases, undefined, [record], [record]],
  ['appleFinish', () => finishApplePurchase({ transactionIdentifier: '7' } as AppleTransaction), '7'],
  ['cameraAccess', isCameraAccessDenied, undefined, 'undecided', false],
  ['cameraAccess', isCameraAccessDenied, undefined, 'denied', true],
  ['copy', () => copyText('V1001', true), 'V1001', undefined, true],
  [
    'writeFile',
    () => base64ToFile('data:image/png;base64,QQ==', 'a.png'),
    { name: 'a.png', base64: 'QQ==' },
    '/a',
    '/a',
  ],
  ['pickMedia', () => pickVideo('camera'), video, [], []],
  ['networkType', getNetworkType, undefined, '4g', '4g'],
  ['notificationsAllowed', areNotificationsAllowed, undefined, false, false],
  ['openNotificationSettings', openNotificationSettings],
  ['lockOrientation', () => lockOrientation('any'), 'any'],
  ['payWithAlipay', () => payWithAlipay('signed'), 'signed', 'unknown', 'unknown'],
  ['dial', () => openDialer('10086'), '10086'],
  ['pushClientId', getPushClientId, undefined, '', ''],
  ['appRating', askForRating],
  ['isInstalled', () => isInstalled('alipay'), 'alipay', false, false],
  ['openUrl', () => openUrl('https://a.example'), 'https://a.example'],
  ['privacyConsent', hasPrivacyConsent, undefined, true, true],
  ['setPrivacyConsent', () => setPrivacyConsent(false), false],
  ['keepToken', () => removeSessionBackup(), ''],
  ['quit', quit],
  ['scanPicture', () => scanPicture('/a.png'), '/a.png', '', undefined],
  ['statusBarText', () => setStatusBarTextColor('light'), 'light'],
  ['systemInfo', getSystemInfo, undefined, record, record],
  ['oauthProviders', getOauthProviders, undefined, [], []],
  ['wechatLogin', logInWithWechat],
  ['wechatProfile', getWechatProfile, undefined, record, record],
  ['wechatHasUserProfile', supportsWechatUserProfile, undefined, false, false],
  ['wechatLoginCode', getWechatLoginCode, undefined, 'code', 'code'],
  ['wechatUserProfile', () => requestWechatUserProfile('登录'), '登录', record, record],
  ['wechatUserInfo', requestWechatUserInfo, undefined, record, record],
])('%s', async (name, run, sent, answer, result) => {
  const { call } = fakePhone(answer)
  expect(await run()).toEqual(result)
  // Expects exactly one call with the right name and value. The empty `mockApps` shows that no
  // browser mock was opened beside it.
  expect([call.mock.calls, mockApps.length]).toEqual([[[name, sent]], 0])
})

test.each([
  ['itms-apps://itunes.apple.com/app/id1', 1],
  ['javascript://%0Aalert(1)', 0],
  [' javascript:alert(1)//https://a.example', 0],
  ['data:text/html,<script>alert(1)</script>', 0],
  ['file:///data/data', 0],
])('%s is opened %i times', (address, times) => {
  const { call } = fakePhone()
  // Not awaited, so the call has to reach the phone before `openUrl` returns.
  openUrl(address)
  expect(call).toHaveBeenCalledTimes(times)
})

test('what the phone tells reaches those who listen, until they stop', () => {
  const { listeners } = fakePhone()
  const heard = vi.fn()
  // Keeps the stop functions of these two only. The listeners for the connection and the app state
  // stay, so the end of the test can tell them apart.
  const stops = [onKeyboardHeightChange(heard), onNetworkTypeChange(heard)]
  onConnectionChange(heard)
  watchAppState()
  for (const [name, detail] of Object.entries({ keyboard: 280, networkType: '4g', network: false, appHide: undefined }))
    listeners.get(name)!(detail)
  // `heard` gets three values from four events, because `appHide` goes to `watchAppState`, which
  // changes what `isAppInForeground` returns.
  expect([heard.mock.calls.flat(), isAppInForeground()]).toEqual([[280, '4g', false], false])

  stops.forEach((stop) => stop())
  // The keys keep the order of registration, so this also fails if a stop function removes the
  // wrong listener.
  expect([...listeners.keys()]).toEqual(['network', 'appShow', 'appHide'])
})
