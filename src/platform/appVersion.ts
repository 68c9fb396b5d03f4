import { appVersion as builtVersion } from '@/config/version'
import { callPhone, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    appVersion(): { name: string; code: number }
  }
}

/** The packaged app asks the phone which version is installed. In a browser, the version of this build counts. */
export const getAppVersion = async () => (isPackagedApp() ? callPhone('appVersion') : builtVersion)
