import { confirmInMockApp } from './browser/mockApps'
import { callPhone, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    dial(phoneNumber: string): void
  }
}

/**
 * Opens the phone's dialer with the number. Rejects if the device has none. The app can't know whether the user calls.
 */
export async function openDialer(phoneNumber: string): Promise<void> {
  if (isPackagedApp()) return callPhone('dial', phoneNumber)
  await confirmInMockApp({ title: '拨打电话', text: phoneNumber, confirm: '呼叫', cancel: '取消' })
}
