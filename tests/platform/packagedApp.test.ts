/**
 * Functions of `src/platform` that do little more than call a native function in the packaged app. All others have
 * tests of their own.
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
import { feedback } from '@/platform/feedback'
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
import { canLogInWithWechat, getWechatProfile, logInWithWechat } from '@/platform/wechat'
import {
  getWechatLoginCode,
  requestWechatUserInfo,
  requestWechatUserProfile,
  supportsWechatUserProfile,
} from '@/platform/wechatApplet'
import { stubNativeBridge } from '../support/nativeBridge'

/** Stands for any object that the app returns as it is. */
const NATIVE_OBJECT = { from: 'the phone' }

/**
 * One row of the table below. The optional fields may be left out, and then stand for undefined:
 * the native function gets no argument or returns nothing, and the app's function has to return
 * undefined as well.
 */
interface NativeCall {
  nativeFunction: string
  /** Calls a function of `src/platform`, which has to call the native function. */
  call(): unknown
  /**
   * Compared with the argument that the bridge records, so it has the form that the native side
   * receives, which can differ from what `call` passes in.
   */
  expectedArgument?: unknown
  /** What the native function returns. */
  nativeResult?: unknown
  /** What the function of `src/platform` returns. */
  expectedResult?: unknown
}

// To cover another thin wrapper, add a row. A function that calls two native functions, or the
// same one twice, doesn't fit here, because the whole list of calls is compared. A native function
// may have several rows if its result is translated, as `cameraAccess` has: 'undecided' becomes
// false and 'denied' becomes true.
test.each<NativeCall>([
  { nativeFunction: 'saveToAlbum', call: () => saveToAlbum('/a.png'), expectedArgument: '/a.png' },
  { nativeFunction: 'openAppSettings', call: openAppSettings },
  { nativeFunction: 'appleProducts', call: () => loadAppleProducts(['six']), expectedArgument: ['six'] },
  {
    nativeFunction: 'applePay',
    // The product's identifier goes over as plain text, while `loadAppleProducts` above passes a
    // list. The transaction comes back unchanged.
    call: () => buyAppleProduct('six'),
    expectedArgument: 'six',
    nativeResult: NATIVE_OBJECT,
    expectedResult: NATIVE_OBJECT,
  },
  {
    nativeFunction: 'appleRestore',
    call: getUnfinishedAppleTransactions,
    nativeResult: [NATIVE_OBJECT],
    expectedResult: [NATIVE_OBJECT],
  },
  {
    nativeFunction: 'appleFinish',
    // Only the identifier crosses the bridge, not the whole transaction. The cast allows the test
    // to leave out the other fields.
    call: () => finishAppleTransaction({ transactionIdentifier: '7' } as AppleTransaction),
    expectedArgument: '7',
  },
  { nativeFunction: 'cameraAccess', call: isCameraAccessDenied, nativeResult: 'undecided', expectedResult: false },
  { nativeFunction: 'cameraAccess', call: isCameraAccessDenied, nativeResult: 'denied', expectedResult: true },
  {
    nativeFunction: 'copy',
    // The native function returns nothing here, so the true comes from `copyText` itself.
    // `isSilent` stays on the app's side: the recorded argument is just the text.
    call: () => copyText('V1001', { isSilent: true }),
    expectedArgument: 'V1001',
    expectedResult: true,
  },
  {
    nativeFunction: 'writeFile',
    // The data URL is split at its comma: `data:image/png;base64,QQ==` is passed on as `QQ==`,
    // without the prefix, together with the file's name.
    call: () => base64ToFile('data:image/png;base64,QQ==', 'a.png'),
    expectedArgument: { name: 'a.png', base64: 'QQ==' },
    nativeResult: '/a',
    expectedResult: '/a',
  },
  {
    nativeFunction: 'pickMedia',
    // The caller chooses only the source. `pickVideo` adds the rest of the argument: the kind, a
    // count of one and the compression.
    call: () => pickVideo('camera'),
    expectedArgument: { kind: 'video', count: 1, source: 'camera', compressed: true },
    nativeResult: [],
    expectedResult: [],
  },
  { nativeFunction: 'networkType', call: getNetworkType, nativeResult: '4g', expectedResult: '4g' },
  { nativeFunction: 'notificationsAllowed', call: areNotificationsAllowed, nativeResult: false, expectedResult: false },
  { nativeFunction: 'openNotificationSettings', call: openNotificationSettings },
  { nativeFunction: 'lockOrientation', call: () => lockOrientation('any'), expectedArgument: 'any' },
  {
    nativeFunction: 'payWithAlipay',
    // 'unknown' has to reach the caller as it is. It must not be turned into a success or an error
    // on the way.
    call: () => payWithAlipay('signed'),
    expectedArgument: 'signed',
    nativeResult: 'unknown',
    expectedResult: 'unknown',
  },
  { nativeFunction: 'dial', call: () => openDialer('10086'), expectedArgument: '10086' },
  { nativeFunction: 'pushClientId', call: getPushClientId, nativeResult: '', expectedResult: '' },
  { nativeFunction: 'appRating', call: askForRating },
  {
    nativeFunction: 'isInstalled',
    // The app's own short name is passed on, not an address or a package name.
    call: () => isInstalled('alipay'),
    expectedArgument: 'alipay',
    nativeResult: false,
    expectedResult: false,
  },
  { nativeFunction: 'privacyConsent', call: hasPrivacyConsent, nativeResult: true, expectedResult: true },
  { nativeFunction: 'setPrivacyConsent', call: () => setPrivacyConsent(false), expectedArgument: false },
  // An empty string removes the backup.
  { nativeFunction: 'keepToken', call: removeSessionBackup, expectedArgument: '' },
  { nativeFunction: 'quit', call: quit },
  {
    nativeFunction: 'scanPicture',
    call: () => scanPicture('/a.png'),
    expectedArgument: '/a.png',
    nativeResult: '',
    expectedResult: undefined,
  },
  { nativeFunction: 'statusBarText', call: () => setStatusBarTextColor('light'), expectedArgument: 'light' },
  { nativeFunction: 'systemInfo', call: getSystemInfo, nativeResult: NATIVE_OBJECT, expectedResult: NATIVE_OBJECT },
  { nativeFunction: 'oauthProviders', call: canLogInWithWechat, nativeResult: ['weixin'], expectedResult: true },
  { nativeFunction: 'wechatLogin', call: logInWithWechat },
  {
    nativeFunction: 'wechatProfile',
    call: getWechatProfile,
    nativeResult: NATIVE_OBJECT,
    expectedResult: NATIVE_OBJECT,
  },
  {
    nativeFunction: 'wechatHasUserProfile',
    call: supportsWechatUserProfile,
    nativeResult: false,
    expectedResult: false,
  },
  { nativeFunction: 'wechatLoginCode', call: getWechatLoginCode, nativeResult: 'code', expectedResult: 'code' },
  {
    nativeFunction: 'wechatUserProfile',
    // The text is passed on unchanged, unlike in `requestWechatUserInfo` below, which sends no
    // argument.
    call: () => requestWechatUserProfile('登录'),
    expectedArgument: '登录',
    nativeResult: NATIVE_OBJECT,
    expectedResult: NATIVE_OBJECT,
  },
  {
    nativeFunction: 'wechatUserInfo',
    call: requestWechatUserInfo,
    nativeResult: NATIVE_OBJECT,
    expectedResult: NATIVE_OBJECT,
  },
])('the app calls the native function $nativeFunction once, and opens no mock', async (nativeCall) => {
  const { nativeFunction, call, expectedArgument, nativeResult, expectedResult } = nativeCall
  // The computed key gives a result to the tested function alone. All rows run as iOS, even those
  // for Alipay and WeChat, so a function that behaves differently on Android needs a test of its
  // own for that.
  const { calls } = stubNativeBridge({ os: 'ios', results: { [nativeFunction]: nativeResult } })
  // `await` also accepts a plain value, so rows can mix functions that return a promise with those
  // that don't. Without an expected result, this checks for undefined.
  expect(await call()).toEqual(expectedResult)
  // Comparing the complete list proves three things at once: the function is called, it is called
  // once, and no other native function is called along with it. Each entry is a pair of name and
  // argument.
  expect(calls).toEqual([[nativeFunction, expectedArgument]])
  expect(mockAppSheets).toHaveLength(0)
  expect(feedback.dialogs).toHaveLength(0)
})

test('native events reach the listeners', () => {
  // The bridge has to be replaced before any listener is added, because the listeners are
  // registered with it.
  const { sendEvent } = stubNativeBridge()

  const onKeyboard = vi.fn()
  onKeyboardHeightChange(onKeyboard)
  sendEvent('keyboard', 280)
  // The exact count also rules out a first call at registration with the current height. The
  // listener gets the bare number.
  expect(onKeyboard).toHaveBeenCalledExactlyOnceWith(280)

  const onNetworkType = vi.fn()
  onNetworkTypeChange(onNetworkType)
  sendEvent('networkType', '4g')
  expect(onNetworkType).toHaveBeenCalledExactlyOnceWith('4g')

  // 'network' and 'networkType' are separate events: this one carries whether there is a
  // connection, the other its type. Sending false also shows that a falsy value isn't dropped on
  // the way.
  const onConnection = vi.fn()
  onConnectionChange(onConnection)
  sendEvent('network', false)
  expect(onConnection).toHaveBeenCalledExactlyOnceWith(false)

  // `watchAppState` has to run before the events are sent. It takes no callback: the events change
  // a state that `isAppInForeground` reads afterwards.
  watchAppState()
  sendEvent('appHide')
  expect(isAppInForeground()).toBe(false)
  // Sending this after 'appHide' checks the way back, and leaves the app in the foreground for any
  // test added below.
  sendEvent('appShow')
  expect(isAppInForeground()).toBe(true)
})

test('listeners that the app removes are also removed from the native part', () => {
  const { listeners } = stubNativeBridge()
  // Each registration returns the function that removes it, so the caller has to keep that
  // function to be able to stop listening.
  const removeKeyboardListener = onKeyboardHeightChange(vi.fn())
  const removeNetworkTypeListener = onNetworkTypeChange(vi.fn())
  // Without this check, the test would also pass if the listeners had never reached the native
  // part, since the list would be empty from the start.
  expect(listeners).toHaveLength(2)
  removeKeyboardListener()
  removeNetworkTypeListener()
  expect(listeners).toHaveLength(0)
})
