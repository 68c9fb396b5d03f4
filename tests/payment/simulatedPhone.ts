import { watchAppState } from '@/platform/appState'
import { advanceTime } from '../support/clock'

/**
 * The phone that the app talks to through its native bridge: WeChat and Alipay, and the links by which other apps open this one.
 * Import this file before the app is mounted.
 */

type System = 'android' | 'ios'
/** What WeChat and Alipay tell the app about a payment. A rejected promise means that they couldn't be opened. */
type ReportedOutcome = 'paid' | 'unpaid' | 'unknown' | Promise<never>

export const phone = {
  /** Whether WeChat and Alipay are installed. */
  hasPaymentApps: true,
  /** The text with which another app has opened this one. The cashier opens it with "success" or "error". */
  launchArguments: '',
  /** What the app has asked of the phone, such as "payWithWechat" and "openUrl". */
  calls: [] as string[],
  /** Tells the app how the payment has ended, as WeChat or Alipay does. This is about the payment app that was opened last. */
  reportOutcome: (_outcome: ReportedOutcome) => {},
}

const isPaymentCall = (name: string) => name.startsWith('payWith')
export const countPaymentAppStarts = () => phone.calls.filter(isPaymentCall).length

const eventListeners: Record<string, () => void> = {}
const bridge = {
  os: 'android' as System,
  on(event: string, listener: () => void) {
    eventListeners[event] = listener
    return () => {}
  },
  async call(name: string) {
    if (name === 'isInstalled') return phone.hasPaymentApps
    if (name === 'launchArguments') return phone.launchArguments
    if (name === 'clearLaunchArguments') {
      phone.launchArguments = ''
      return undefined
    }
    phone.calls.push(name)
    if (!isPaymentCall(name)) return undefined
    return new Promise((resolve) => {
      phone.reportOutcome = resolve
    })
  },
}
window.velmoraBridge = bridge as never
watchAppState()

export function resetPhone(system: System = 'android') {
  bridge.os = system
  Object.assign(phone, { hasPaymentApps: true, launchArguments: '', calls: [] })
}

export function setSystem(system: System) {
  bridge.os = system
}

/** Waits for what the app does right after a tap or a response. Needs a fake clock. */
export const letAppReact = () => advanceTime(20)

/** The user is in another app, and returns to this one. */
export async function returnToApp(launchArguments = '') {
  eventListeners.appHide()
  phone.launchArguments = launchArguments
  eventListeners.appShow()
  await letAppReact()
}
