/** Other apps on the phone: whether they are installed, and opening a web address in the browser or the App Store. */

import { callNative, isPackagedApp } from './bridge'
import { addPhoneCommands } from './browser/phoneCommands'

type OtherApp = 'wechat' | 'alipay' | 'wecom'

declare module './bridge' {
  interface BridgeCalls {
    isInstalled(app: OtherApp): boolean
    openUrl(url: string): void
  }
}

/** Whether the phone has this app. */
export const isInstalled = async (app: OtherApp) =>
  isPackagedApp() ? callNative('isInstalled', app) : !uninstalledMockApps.has(app)

/** Allows web addresses, and Apple's `itms…` addresses, which open the App Store or install an app. */
const SAFE_URL = /^(https?|itms[a-z-]*):\/\//i

/** Opens an address in the browser or the App Store. Does nothing for unsafe addresses, such as `javascript:…`. */
export function openUrl(url: string) {
  if (!SAFE_URL.test(url)) return
  if (isPackagedApp()) void callNative('openUrl', url)
  else window.open(url, '_blank', 'noopener')
}

// The mock for browsers

/** All other apps count as installed. */
const uninstalledMockApps = new Set<OtherApp>()

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** `phone.setInstalled('wechat', false)` simulates a phone without WeChat. */
    setInstalled?(app: OtherApp, isInstalled: boolean): void
  }
}
addPhoneCommands({
  setInstalled(app, isInstalled) {
    if (isInstalled) uninstalledMockApps.delete(app)
    else uninstalledMockApps.add(app)
  },
})
