import { appVersion as builtVersion } from '@/config/version'
import { callNative, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    appVersion(): { name: string; code: number }
  }
}

/** The version that is installed on the phone. A browser has none, so there it is the version of this build. */
export const getAppVersion = async () => (isPackagedApp() ? callNative('appVersion') : builtVersion)
