import { bridge } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    systemInfo: { answer: SystemInfo }
  }
}

interface SystemInfo {
  /** The device's model, as the login sends it. */
  model: string
  /** Who made it, in the maker's own spelling. */
  brand?: string
  /** The system's name with its version. */
  system: string
  statusBarHeight: number
}

const ua = () => navigator.userAgent

/** Says which phone this is: the packaged app's bridge knows, a browser tells by its user agent. */
export const isIos = (): boolean => (bridge() ? bridge()!.os === 'ios' : /iPhone|iPad|iPod/.test(ua()))
export const isAndroid = (): boolean => !isIos()

export async function systemInfo(): Promise<SystemInfo> {
  const phone = bridge()
  if (phone) return phone.call('systemInfo', undefined)
  const system = /\((?:Linux; )?([^)]+)\)/.exec(ua())?.[1] ?? ''
  const model = isIos() ? 'iPhone' : (/; ([^;)]+)(?: Build|\))/.exec(ua())?.[1] ?? 'Android')
  return { model, brand: model.split(' ')[0], system, statusBarHeight: 0 }
}
