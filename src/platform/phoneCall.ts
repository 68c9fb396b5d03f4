import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'

declare module './bridge' {
  interface BridgeCalls {
    dial(phoneNumber: string): void
  }
}

/**
 * Opens the phone's dialer with the number. Rejects if the device has none. The app can't know whether the user calls.
 */
export async function openDialer(phoneNumber: string): Promise<void> {
  if (isPackagedApp()) return callNative('dial', phoneNumber)
  await confirmInMockApp({ title: '拨打电话', text: phoneNumber, confirmText: '呼叫', cancelText: '取消' })
}
