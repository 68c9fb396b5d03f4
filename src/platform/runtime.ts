import { appVersion as builtVersion } from '@/config/version'
import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage, storage } from './storage'

/** The app as the phone sees it: its version, how it was started, its consent, its login backup, and how to leave it. */

declare module './bridge' {
  interface BridgeCalls {
    appVersion(): { name: string; code: number }
    launchArguments(): string
    clearLaunchArguments(): void
    privacyConsent(): boolean
    setPrivacyConsent(isGiven: boolean): void
    /** Stores a copy of the login outside the web view. An empty text removes it. */
    keepToken(token: string): void
    keptToken(): string
    quit(): void
    openUrl(url: string): void
    isInstalled(app: OtherApp): boolean
  }
}
type OtherApp = 'wechat' | 'alipay' | 'wecom'

let mockLaunchArguments = ''
const missingMockApps = new Set<OtherApp>()

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Starts the app by a link, or reports the result of another app. */
    launch?(launchArguments: string): void
    /** Says whether another app is installed: `phone.installed('wechat', false)`. */
    installed?(app: OtherApp, isInstalled: boolean): void
    /** Empties the web view's storage, as iOS does when space is short, and restarts the app. */
    emptyStorage?(): void
  }
}
addPhoneCommands({
  launch(launchArguments) {
    mockLaunchArguments = launchArguments
    dispatchEvent(new Event('phone:show'))
  },
  installed(app, isInstalled) {
    if (isInstalled) missingMockApps.delete(app)
    else missingMockApps.add(app)
  },
  emptyStorage() {
    storage.clear(runtimeStorage.isOwn)
    location.reload()
  },
})

export const getAppVersion = async () => (isPackagedApp() ? callPhone('appVersion') : builtVersion)

/**
 * The text with which another app has opened this one: a link, or "success" or "error" after a payment. It stays until it
 * is cleared.
 */
export const getLaunchArguments = async () => (isPackagedApp() ? callPhone('launchArguments') : mockLaunchArguments)

export async function clearLaunchArguments() {
  if (isPackagedApp()) await callPhone('clearLaunchArguments')
  else mockLaunchArguments = ''
}

/** For mocks of other apps, which report their result this way. */
export const setMockLaunchArguments = (launchArguments: string) => {
  mockLaunchArguments = launchArguments
}

const MOCK_CONSENT_KEY = 'privacyConsent'

/** Android stores by itself whether the user has agreed to the privacy policy. */
export const hasPrivacyConsent = async () =>
  isPackagedApp() ? callPhone('privacyConsent') : runtimeStorage.get(MOCK_CONSENT_KEY) === true

export async function setPrivacyConsent(isGiven: boolean) {
  if (isPackagedApp()) await callPhone('setPrivacyConsent', isGiven)
  else runtimeStorage.set(MOCK_CONSENT_KEY, isGiven)
}

/**
 * Stores a second copy of the login; an empty text removes it. One copy is in local storage, where it can be read at once.
 * The phone keeps another one, which is still there if the system has emptied local storage.
 */
export function saveTokenBackup(token: string) {
  if (token) runtimeStorage.set('token', token)
  else runtimeStorage.remove('token')
  if (isPackagedApp()) callPhone('keepToken', token).catch(() => undefined)
}

export const getTokenBackup = <T>() => runtimeStorage.get<T>('token')

/** Copies the phone's backup into local storage, if that was emptied. */
export async function restoreTokenBackup() {
  if (!isPackagedApp()) return
  const token = await callPhone('keptToken').catch(() => '')
  if (token && !getTokenBackup()) runtimeStorage.set('token', token)
}

/** Closes the app. */
export function quit() {
  if (isPackagedApp()) {
    void callPhone('quit')
    return
  }
  window.close()
  // Browsers close only windows that a script has opened.
  document.body.textContent = '应用已退出。重新打开页面即可再次启动。'
  document.body.style.cssText = 'display: grid; place-items: center; color: var(--text-soft)'
}

/**
 * Opens an address in the browser or the App Store. Others, such as `javascript:` and `file:`, are ignored, because the
 * addresses come from outside.
 */
export function openUrl(url: string) {
  if (!/^(https?|itms[a-z-]*):\/\//i.test(url)) return
  if (isPackagedApp()) void callPhone('openUrl', url)
  else window.open(url, '_blank', 'noopener')
}

export const isInstalled = async (app: OtherApp) =>
  isPackagedApp() ? callPhone('isInstalled', app) : !missingMockApps.has(app)
