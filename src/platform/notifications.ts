import { bridge } from './bridge'
import { addPhoneTools, askStandIn } from './standIn'
import { runtimeStorage } from './storage'

/** Whether Android lets the app show notifications, which playing in the background needs. */

declare module './bridge' {
  interface BridgeCalls {
    notificationsAllowed: { answer: boolean }
    /** The system's page with this app's notifications. */
    openNotificationSettings: object
  }
}
declare module './standIn' {
  interface PhoneTools {
    notifications?(allowed: boolean): void
  }
}

const ALLOWED = 'notificationsAllowed'
const remember = (allowed: boolean) => {
  runtimeStorage.set(ALLOWED, allowed)
}
addPhoneTools({ notifications: remember })

export const notificationsAllowed = async () =>
  bridge() ? bridge()!.call('notificationsAllowed', undefined) : runtimeStorage.get(ALLOWED) !== false

/** Android keeps a player alive in the background only while its notification stands. */
export async function startMediaNotification(): Promise<void> {
  await bridge()?.call('mediaNotification', { musicName: 'Velmora', musicAuthor: 'Velmora' })
}

export async function openNotificationSettings(): Promise<void> {
  if (bridge()) return bridge()!.call('openNotificationSettings', undefined)
  remember(
    await askStandIn({
      title: '系统设置 · 通知管理',
      text: '允许 Velmora 发送通知？',
      confirm: '允许通知',
      cancel: '返回应用',
    }),
  )
}
