/**
 * A fake phone behind the app's native bridge, with WeChat, Alipay and links from other apps. Importing this file
 * installs the bridge, which has to happen before the app is mounted.
 */

import { watchAppState } from '@/platform/appState'
import { letAppReact } from './waits'

type Os = 'android' | 'ios'

/** What WeChat and Alipay report about a payment. */
type ReportedOutcome = 'paid' | 'unpaid' | 'unknown'

function throwWithoutPayment() {
  throw new Error('The app has not opened WeChat or Alipay.')
}

const createDefaults = () => ({
  /** Whether WeChat and Alipay are installed. */
  hasPaymentApps: true,
  /**
   * What another app has passed when it opened this one. The cashier, a mini program in WeChat that takes payments,
   * passes "success" or "error".
   */
  launchArguments: '',
  /** The actions that the app has requested, such as "payWithWechat" and "openUrl". Queries aren't recorded. */
  calls: [] as string[],
  /** If set, every payment ends immediately with this outcome. If not, the test calls `reportOutcome` or `reportError`. */
  automaticOutcome: undefined as ReportedOutcome | undefined,
  /** WeChat or Alipay reports the result of the payment for which it was opened last. */
  reportOutcome: (_outcome: ReportedOutcome) => throwWithoutPayment(),
  /** WeChat or Alipay reports an error, for example because it could not be opened. */
  reportError: () => throwWithoutPayment(),
})
export const phone = createDefaults()

const isPaymentCall = (name: string) => name.startsWith('payWith')
export const countPaymentAppStarts = () => phone.calls.filter(isPaymentCall).length

const eventListeners: Record<string, () => void> = {}
const bridge = {
  os: 'android' as Os,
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
    if (phone.automaticOutcome) return phone.automaticOutcome
    return new Promise((resolve, reject) => {
      phone.reportOutcome = resolve
      phone.reportError = () => reject(new Error('-1')) // The native bridge rejects with such codes.
    })
  },
}
window.velmoraBridge = bridge as unknown as typeof window.velmoraBridge // The app needs only these members.
watchAppState()

export function resetPhone(os: Os = 'android') {
  bridge.os = os
  Object.assign(phone, createDefaults())
}

export function setOs(os: Os) {
  bridge.os = os
}

/** Switches to another app and back, as the user does. The other app may pass `launchArguments`. */
export async function returnToApp(launchArguments = '') {
  eventListeners.appHide()
  phone.launchArguments = launchArguments
  eventListeners.appShow()
  await letAppReact()
}
