import { appVersion as built } from '@/config/version'
import { bridge } from './bridge'
import { addPhoneTools } from './standIn'
import { runtimeStorage, storage } from './storage'

/** What the app engine knows of the app itself: version, launch arguments, consent, the way out. */

declare module './bridge' {
  interface BridgeCalls {
    appVersion: { answer: { name: string; code: number } }
    launchArguments: { answer: string }
    clearLaunchArguments: object
    privacyConsent: { answer: boolean }
    setPrivacyConsent: { send: boolean }
    /** A copy of the login outside the web view, as a text; empty for none. */
    keepToken: { send: string }
    keptToken: { answer: string }
    quit: object
    openUrl: { send: string }
    isInstalled: { send: OtherApp; answer: boolean }
  }
}
declare module './standIn' {
  interface PhoneTools {
    /** Starts the app by a link, or reports what another app sent back. */
    launch?(text: string): void
    /** Says whether another app is on the phone: `phone.installed('wechat', false)`. */
    installed?(app: OtherApp, yes: boolean): void
    /** Empties the web view's storage, as iOS does when space is short, and starts the app anew. */
    emptyStorage?(): void
  }
}
type OtherApp = 'wechat' | 'alipay' | 'wecom'

let launched = ''
const missing = new Set<OtherApp>()
const CONSENT = 'privacyConsent'

addPhoneTools({
  launch(text) {
    launched = text
    dispatchEvent(new Event('phone:show'))
  },
  installed(app, yes) {
    missing[yes ? 'delete' : 'add'](app)
  },
  emptyStorage() {
    storage.clear(runtimeStorage.isOwn)
    location.reload()
  },
})

export const appVersion = async () => (bridge() ? bridge()!.call('appVersion', undefined) : built)

/** A text that stays until it is cleared: a deep link, or "success" or "error" after a payment elsewhere. */
export const launchArguments = async () => (bridge() ? bridge()!.call('launchArguments', undefined) : launched)
export async function clearLaunchArguments() {
  if (bridge()) await bridge()!.call('clearLaunchArguments', undefined)
  else launched = ''
}
/** For stand-ins of other apps, which hand their outcome back this way. */
export const leaveLaunchArguments = (text: string) => {
  launched = text
}

/** Android's engine keeps a consent of its own. */
export const privacyConsent = async () =>
  bridge() ? bridge()!.call('privacyConsent', undefined) : runtimeStorage.get(CONSENT) === true
export async function setPrivacyConsent(given: boolean) {
  if (bridge()) await bridge()!.call('setPrivacyConsent', given)
  else runtimeStorage.set(CONSENT, given)
}

/** The second copy of the login. It is read at once, so it stands in local storage too; the engine's outlives that. */
export function keepToken(login: string) {
  if (login) runtimeStorage.set('token', login)
  else runtimeStorage.remove('token')
  void bridge()
    ?.call('keepToken', login)
    .catch(() => undefined)
}
export const keptToken = <T>() => runtimeStorage.get<T>('token')
/** Gets the copy back from the engine, where local storage was emptied. */
export async function fetchKeptToken() {
  const token = await bridge()
    ?.call('keptToken', undefined)
    .catch(() => '')
  if (token && !keptToken()) runtimeStorage.set('token', token)
}

export function quit() {
  if (bridge()) void bridge()!.call('quit', undefined)
  else {
    window.close()
    document.body.textContent = '应用已退出。重新打开页面即可再次启动。'
    document.body.style.cssText = 'display: grid; place-items: center; color: var(--text-soft)'
  }
}

/** Leaves the app for the web or the App Store. Addresses come from outside: one that could run or name a file opens nothing. */
export function openUrl(url: string) {
  if (!/^(https?|itms[a-z-]*):\/\//i.test(url)) return
  if (bridge()) void bridge()!.call('openUrl', url)
  else window.open(url, '_blank', 'noopener')
}

export const isInstalled = async (app: OtherApp) => (bridge() ? bridge()!.call('isInstalled', app) : !missing.has(app))
