import { afterEach, expect, test, vi } from 'vitest'
import { saveToAlbum } from '@/platform/album'
import { openAppSettings } from '@/platform/androidPermissions'
import {
  finishApplePurchase,
  getUnfinishedApplePurchases,
  loadAppleProducts,
  payWithApple,
  type AppleTransaction,
} from '@/platform/applePay'
import { isAppInForeground, watchAppState } from '@/platform/appState'
import type { PhoneBridge } from '@/platform/bridge'
import { mockApps } from '@/platform/browser/mockApps'
import { isCameraAccessDenied } from '@/platform/camera'
import { copyText } from '@/platform/clipboard'
import { base64ToFile } from '@/platform/files'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { pickVideo } from '@/platform/mediaPicker'
import { getNetworkType, onConnectionChange, onNetworkTypeChange } from '@/platform/network'
import { areNotificationsAllowed, openNotificationSettings } from '@/platform/notifications'
import { lockOrientation } from '@/platform/orientation'
import { isInstalled, openUrl } from '@/platform/otherApps'
import { payWithAlipay } from '@/platform/payment'
import { openDialer } from '@/platform/phoneCall'
import { hasPrivacyConsent, setPrivacyConsent } from '@/platform/privacyConsent'
import { getPushClientId } from '@/platform/push'
import { quit } from '@/platform/quit'
import { askForRating } from '@/platform/rating'
import { scanPicture } from '@/platform/scanner'
import { removeSessionBackup } from '@/platform/sessionBackup'
import { setStatusBarTextColor } from '@/platform/statusBar'
import { getSystemInfo } from '@/platform/system'
import { getOauthProviders, getWechatProfile, logInWithWechat } from '@/platform/wechat'
import {
  getWechatLoginCode,
  requestWechatUserInfo,
  requestWechatUserProfile,
  supportsWechatUserProfile,
} from '@/platform/wechatApplet'

/** In the packaged app, the functions of `src/platform` call the phone. Larger functions are tested in other files. */

/** Simulates the phone. All its functions return `result`. */
function stubPhone(result?: unknown) {
  const call = vi.fn(async () => result)
  const listeners = new Map<string, (detail?: unknown) => void>()
  function on(name: string, listener: (detail?: unknown) => void) {
    listeners.set(name, listener)
    return () => listeners.delete(name)
  }
  window.velmoraBridge = { os: 'ios', call, on } as unknown as PhoneBridge
  return { call, listeners }
}
afterEach(() => delete window.velmoraBridge)

const RECORD = { from: 'the phone' }

interface PhoneCall {
  /** The function of the phone. */
  name: string
  run(): unknown
  argument?: unknown
  /** What the phone's function returns. */
  phoneResult?: unknown
  /** What the app's function returns. */
  result?: unknown
}

test.each<PhoneCall>([
  { name: 'saveToAlbum', run: () => saveToAlbum('/a.png'), argument: '/a.png' },
  { name: 'openAppSettings', run: openAppSettings },
  { name: 'appleProducts', run: () => loadAppleProducts(['six']), argument: ['six'] },
  { name: 'applePay', run: () => payWithApple('six'), argument: 'six', phoneResult: RECORD, result: RECORD },
  { name: 'appleRestore', run: getUnfinishedApplePurchases, phoneResult: [RECORD], result: [RECORD] },
  {
    name: 'appleFinish',
    run: () => finishApplePurchase({ transactionIdentifier: '7' } as AppleTransaction),
    argument: '7',
  },
  { name: 'cameraAccess', run: isCameraAccessDenied, phoneResult: 'undecided', result: false },
  { name: 'cameraAccess', run: isCameraAccessDenied, phoneResult: 'denied', result: true },
  { name: 'copy', run: () => copyText('V1001', true), argument: 'V1001', result: true },
  {
    name: 'writeFile',
    run: () => base64ToFile('data:image/png;base64,QQ==', 'a.png'),
    argument: { name: 'a.png', base64: 'QQ==' },
    phoneResult: '/a',
    result: '/a',
  },
  {
    name: 'pickMedia',
    run: () => pickVideo('camera'),
    argument: { kind: 'video', count: 1, source: 'camera', compressed: true },
    phoneResult: [],
    result: [],
  },
  { name: 'networkType', run: getNetworkType, phoneResult: '4g', result: '4g' },
  { name: 'notificationsAllowed', run: areNotificationsAllowed, phoneResult: false, result: false },
  { name: 'openNotificationSettings', run: openNotificationSettings },
  { name: 'lockOrientation', run: () => lockOrientation('any'), argument: 'any' },
  {
    name: 'payWithAlipay',
    run: () => payWithAlipay('signed'),
    argument: 'signed',
    phoneResult: 'unknown',
    result: 'unknown',
  },
  { name: 'dial', run: () => openDialer('10086'), argument: '10086' },
  { name: 'pushClientId', run: getPushClientId, phoneResult: '', result: '' },
  { name: 'appRating', run: askForRating },
  { name: 'isInstalled', run: () => isInstalled('alipay'), argument: 'alipay', phoneResult: false, result: false },
  { name: 'openUrl', run: () => openUrl('https://a.example'), argument: 'https://a.example' },
  { name: 'privacyConsent', run: hasPrivacyConsent, phoneResult: true, result: true },
  { name: 'setPrivacyConsent', run: () => setPrivacyConsent(false), argument: false },
  { name: 'keepToken', run: removeSessionBackup, argument: '' },
  { name: 'quit', run: quit },
  { name: 'scanPicture', run: () => scanPicture('/a.png'), argument: '/a.png', phoneResult: '', result: undefined },
  { name: 'statusBarText', run: () => setStatusBarTextColor('light'), argument: 'light' },
  { name: 'systemInfo', run: getSystemInfo, phoneResult: RECORD, result: RECORD },
  { name: 'oauthProviders', run: getOauthProviders, phoneResult: [], result: [] },
  { name: 'wechatLogin', run: logInWithWechat },
  { name: 'wechatProfile', run: getWechatProfile, phoneResult: RECORD, result: RECORD },
  { name: 'wechatHasUserProfile', run: supportsWechatUserProfile, phoneResult: false, result: false },
  { name: 'wechatLoginCode', run: getWechatLoginCode, phoneResult: 'code', result: 'code' },
  {
    name: 'wechatUserProfile',
    run: () => requestWechatUserProfile('登录'),
    argument: '登录',
    phoneResult: RECORD,
    result: RECORD,
  },
  { name: 'wechatUserInfo', run: requestWechatUserInfo, phoneResult: RECORD, result: RECORD },
])('calls $name once, and opens no mock', async ({ name, run, argument, phoneResult, result }) => {
  const { call } = stubPhone(phoneResult)
  expect(await run()).toEqual(result)
  expect(call.mock.calls).toEqual([[name, argument]])
  expect(mockApps).toHaveLength(0)
})

test('opens the App Store', () => {
  const { call } = stubPhone()
  openUrl('itms-apps://itunes.apple.com/app/id1')
  expect(call).toHaveBeenCalledOnce()
})

test.each([
  'javascript://%0Aalert(1)',
  ' javascript:alert(1)//https://a.example',
  'data:text/html,<script>alert(1)</script>',
  'file:///data/data',
])('never opens %s', (url) => {
  const { call } = stubPhone()
  openUrl(url)
  expect(call).not.toHaveBeenCalled()
})

test('passes the events of the phone on to the listeners', () => {
  const { listeners } = stubPhone()
  const onKeyboard = vi.fn()
  const onNetworkType = vi.fn()
  const onConnection = vi.fn()
  onKeyboardHeightChange(onKeyboard)
  onNetworkTypeChange(onNetworkType)
  onConnectionChange(onConnection)
  watchAppState()

  listeners.get('keyboard')!(280)
  expect(onKeyboard).toHaveBeenCalledExactlyOnceWith(280)
  listeners.get('networkType')!('4g')
  expect(onNetworkType).toHaveBeenCalledExactlyOnceWith('4g')
  listeners.get('network')!(false)
  expect(onConnection).toHaveBeenCalledExactlyOnceWith(false)
  listeners.get('appHide')!()
  expect(isAppInForeground()).toBe(false)
})

test('removes a listener from the phone', () => {
  const { listeners } = stubPhone()
  const removeKeyboardListener = onKeyboardHeightChange(vi.fn())
  const removeNetworkListener = onNetworkTypeChange(vi.fn())
  expect(listeners.size).toBe(2)
  removeKeyboardListener()
  removeNetworkListener()
  expect(listeners.size).toBe(0)
})
