import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'

/** Other apps on the phone: whether they are installed, and opening a web address in the browser or the App Store. */

type OtherApp = 'wechat' | 'alipay' | 'wecom'

declare module './bridge' {
  interface BridgeCalls {
    isInstalled(app: OtherApp): boolean
    openUrl(url: string): void
  }
}

/** In a browser, all apps count as installed unless the command `phone.installed` says otherwise. */
const missingMockApps = new Set<OtherApp>()

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Says whether another app is installed: `phone.installed('wechat', false)`. */
    installed?(app: OtherApp, isInstalled: boolean): void
  }
}
addPhoneCommands({
  installed(app, isInstalled) {
    if (isInstalled) missingMockApps.delete(app)
    else missingMockApps.add(app)
  },
})

export const isInstalled = async (app: OtherApp) =>
  isPackagedApp() ? callPhone('isInstalled', app) : !missingMockApps.has(app)

/**
 * The addresses come from the server, so only web addresses and those of the App
 * Store are opened, and not `javascript:`.
 */
const SAFE_URL = /^(https?|itms[a-z-]*):\/\//i

export function openUrl(url: string) {
  if (!SAFE_URL.test(url)) return
  if (isPackagedApp()) void callPhone('openUrl', url)
  else window.open(url, '_blank', 'noopener')
}
