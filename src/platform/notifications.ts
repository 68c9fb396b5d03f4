import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage } from './storage'

/** Whether Android lets the app show notifications. Without them, audio stops when the app is in the background. */

declare module './bridge' {
  interface BridgeCalls {
    notificationsAllowed(): boolean
    /** Opens the system's page with the notification settings of this app. */
    openNotificationSettings(): void
  }
}

const MOCK_ALLOWED_KEY = 'notificationsAllowed'
const setMockAllowed = (isAllowed: boolean) => {
  runtimeStorage.set(MOCK_ALLOWED_KEY, isAllowed)
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    notifications?(isAllowed: boolean): void
  }
}
addPhoneCommands({ notifications: setMockAllowed })

export const areNotificationsAllowed = async () =>
  isPackagedApp() ? callPhone('notificationsAllowed') : runtimeStorage.get(MOCK_ALLOWED_KEY) !== false

/** Android lets audio play in the background only while the app shows a media notification. */
export async function startMediaNotification(): Promise<void> {
  if (isPackagedApp()) await callPhone('mediaNotification', { musicName: 'Velmora', musicAuthor: 'Velmora' })
}

export async function openNotificationSettings(): Promise<void> {
  if (isPackagedApp()) return callPhone('openNotificationSettings')
  const isAllowed = await confirmInMockApp({
    title: '系统设置 · 通知管理',
    text: '允许 Velmora 发送通知？',
    confirm: '允许通知',
    cancel: '返回应用',
  })
  setMockAllowed(isAllowed)
}
