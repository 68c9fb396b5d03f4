/**
 * In the packaged app, these functions of `src/platform` only call a native one. Larger functions have tests of their
 * own.
 */

import { expect, test, vi } from 'vitest'
import { saveToAlbum } from '@/platform/album'
import { openAppSettings } from '@/platform/appSettings'
import {
  finishAppleTransaction,
  getUnfinishedAppleTransactions,
  loadAppleProducts,
  buyAppleProduct,
  type AppleTransaction,
} from '@/platform/applePay'
import { isAppInForeground, watchAppState } from '@/platform/appState'
import { mockAppSheets } from '@/platform/browser/mockApps'
import { isCameraAccessDenied } from '@/platform/camera'
import { copyText } from '@/platform/clipboard'
import { base64ToFile } from '@/platform/files'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { pickVideo } from '@/platform/mediaPicker'
import { getNetworkType, onConnectionChange, onNetworkTypeChange } from '@/platform/network'
import { areNotificationsAllowed, openNotificationSettings } from '@/platform/notifications'
import { lockOrientation } from '@/platform/orientation'
import { isInstalled } from '@/platform/otherApps'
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
import { stubNativeBridge } from '../support/nativeBridge'

/** An object that the app passes on as it is. */
const RECORD = { from: 'the phone' }

interface NativeCall {
  run(): unknown
  /** The native function that `run` calls. */
  native: string
  argument?: unknown
  nativeResult?: unknown
  /** What `run` returns. */
  result?: unknown
}

test.each<NativeCall>([
  { native: 'saveToAlbum', run: () => saveToAlbum('/a.png'), argument: '/a.png' },
  { native: 'openAppSettings', run: openAppSettings },
  { native: 'appleProducts', run: () => loadAppleProducts(['six']), argument: ['six'] },
  { native: 'applePay', run: () => buyAppleProduct('six'), argument: 'six', nativeResult: RECORD, result: RECORD },
  { native: 'appleRestore', run: getUnfinishedAppleTransactions, nativeResult: [RECORD], result: [RECORD] },
  {
    native: 'appleFinish',
    run: () => finishAppleTransaction({ transactionIdentifier: '7' } as AppleTransaction),
    argument: '7',
  },
  { native: 'cameraAccess', run: isCameraAccessDenied, nativeResult: 'undecided', result: false },
  { native: 'cameraAccess', run: isCameraAccessDenied, nativeResult: 'denied', result: true },
  { native: 'copy', run: () => copyText('V1001', { isSilent: true }), argument: 'V1001', result: true },
  {
    native: 'writeFile',
    run: () => base64ToFile('data:image/png;base64,QQ==', 'a.png'),
    argument: { name: 'a.png', base64: 'QQ==' },
    nativeResult: '/a',
    result: '/a',
  },
  {
    native: 'pickMedia',
    run: () => pickVideo('camera'),
    argument: { kind: 'video', count: 1, source: 'camera', compressed: true },
    nativeResult: [],
    result: [],
  },
  { native: 'networkType', run: getNetworkType, nativeResult: '4g', result: '4g' },
  { native: 'notificationsAllowed', run: areNotificationsAllowed, nativeResult: false, result: false },
  { native: 'openNotificationSettings', run: openNotificationSettings },
  { native: 'lockOrientation', run: () => lockOrientation('any'), argument: 'any' },
  {
    native: 'payWithAlipay',
    run: () => payWithAlipay('signed'),
    argument: 'signed',
    nativeResult: 'unknown',
    result: 'unknown',
  },
  { native: 'dial', run: () => openDialer('10086'), argument: '10086' },
  { native: 'pushClientId', run: getPushClientId, nativeResult: '', result: '' },
  { native: 'appRating', run: askForRating },
  { native: 'isInstalled', run: () => isInstalled('alipay'), argument: 'alipay', nativeResult: false, result: false },
  { native: 'privacyConsent', run: hasPrivacyConsent, nativeResult: true, result: true },
  { native: 'setPrivacyConsent', run: () => setPrivacyConsent(false), argument: false },
  // An empty string removes the backup.
  { native: 'keepToken', run: removeSessionBackup, argument: '' },
  { native: 'quit', run: quit },
  { native: 'scanPicture', run: () => scanPicture('/a.png'), argument: '/a.png', nativeResult: '', result: undefined },
  { native: 'statusBarText', run: () => setStatusBarTextColor('light'), argument: 'light' },
  { native: 'systemInfo', run: getSystemInfo, nativeResult: RECORD, result: RECORD },
  { native: 'oauthProviders', run: getOauthProviders, nativeResult: [], result: [] },
  { native: 'wechatLogin', run: logInWithWechat },
  { native: 'wechatProfile', run: getWechatProfile, nativeResult: RECORD, result: RECORD },
  { native: 'wechatHasUserProfile', run: supportsWechatUserProfile, nativeResult: false, result: false },
  { native: 'wechatLoginCode', run: getWechatLoginCode, nativeResult: 'code', result: 'code' },
  {
    native: 'wechatUserProfile',
    run: () => requestWechatUserProfile('登录'),
    argument: '登录',
    nativeResult: RECORD,
    result: RECORD,
  },
  { native: 'wechatUserInfo', run: requestWechatUserInfo, nativeResult: RECORD, result: RECORD },
])('calls $native once, and opens no mock', async ({ run, native, argument, nativeResult, result }) => {
  const { calls } = stubNativeBridge({ os: 'ios', results: { [native]: nativeResult } })
  expect(await run()).toEqual(result)
  expect(calls).toEqual([[native, argument]])
  expect(mockAppSheets).toHaveLength(0)
})

test('passes native events on to the listeners', () => {
  const { sendEvent } = stubNativeBridge()
  const onKeyboard = vi.fn()
  const onNetworkType = vi.fn()
  const onConnection = vi.fn()
  onKeyboardHeightChange(onKeyboard)
  onNetworkTypeChange(onNetworkType)
  onConnectionChange(onConnection)
  watchAppState()

  sendEvent('keyboard', 280)
  expect(onKeyboard).toHaveBeenCalledExactlyOnceWith(280)
  sendEvent('networkType', '4g')
  expect(onNetworkType).toHaveBeenCalledExactlyOnceWith('4g')
  sendEvent('network', false)
  expect(onConnection).toHaveBeenCalledExactlyOnceWith(false)
  sendEvent('appHide')
  expect(isAppInForeground()).toBe(false)
  sendEvent('appShow')
  expect(isAppInForeground()).toBe(true)
})

test('removes listeners from the native part', () => {
  const { listeners } = stubNativeBridge()
  const removeKeyboardListener = onKeyboardHeightChange(vi.fn())
  const removeNetworkListener = onNetworkTypeChange(vi.fn())
  expect(listeners).toHaveLength(2)
  removeKeyboardListener()
  removeNetworkListener()
  expect(listeners).toHaveLength(0)
})
