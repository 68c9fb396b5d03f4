import { callNative, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    systemInfo(): SystemInfo
  }
}

interface SystemInfo {
  /** The device's model, which is sent at login. */
  model: string
  /** The device's maker, in the maker's own spelling. */
  brand?: string
  /** The name and version of the operating system. */
  system: string
  statusBarHeight: number
}

export const isIos = (): boolean =>
  isPackagedApp() ? window.velmoraBridge!.os === 'ios' : /iPhone|iPad|iPod/.test(navigator.userAgent)
export const isAndroid = (): boolean => !isIos()

export async function getSystemInfo(): Promise<SystemInfo> {
  if (isPackagedApp()) return callNative('systemInfo')
  // For example: "Mozilla/5.0 (Linux; Android 13; Pixel 7 Build/TQ3A) …"
  const { userAgent } = navigator
  const system = /\((?:Linux; )?([^)]+)\)/.exec(userAgent)?.[1] ?? ''
  const androidModel = /; ([^;)]+)(?: Build|\))/.exec(userAgent)?.[1] ?? 'Android'
  const model = isIos() ? 'iPhone' : androidModel
  return { model, brand: model.split(' ')[0], system, statusBarHeight: 0 }
}
