/** Whether the phone lets the app show notifications. On Android, audio stops in the background without them. */

import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { platformStorage } from './storage'

declare module './bridge' {
  interface BridgeCalls {
    notificationsAllowed(): boolean
    openNotificationSettings(): void
  }
}

export async function areNotificationsAllowed(): Promise<boolean> {
  if (isPackagedApp()) return callNative('notificationsAllowed')
  return platformStorage.get<boolean>(MOCK_NOTIFICATIONS_KEY) ?? true
}

/**
 * Opens the page of the phone's settings where the user can allow the notifications of this app. May resolve before the
 * user has changed anything there.
 */
export async function openNotificationSettings(): Promise<void> {
  if (isPackagedApp()) return callNative('openNotificationSettings')
  const isAllowed = await confirmInMockApp({
    title: '系统设置 · 通知管理',
    text: '允许 Velmora 发送通知？',
    confirmText: '允许通知',
    cancelText: '禁止通知',
  })
  setMockNotificationsAllowed(isAllowed)
}

// The mock for browsers

const MOCK_NOTIFICATIONS_KEY = 'notificationsAllowed'
function setMockNotificationsAllowed(isAllowed: boolean) {
  platformStorage.set(MOCK_NOTIFICATIONS_KEY, isAllowed)
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Allows or forbids the notifications of this app, as the user can do in the phone's settings. */
    allowNotifications?(isAllowed: boolean): void
  }
}
addPhoneCommands({ allowNotifications: setMockNotificationsAllowed })
