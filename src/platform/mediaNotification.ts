/** The notification without which Android stops audio while the app is in the background. */

import { callNative, isPackagedApp } from './bridge'
import { isAndroid } from './system'

interface MediaNotification {
  musicName: string
  musicAuthor: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Android only. `null` removes the notification. */
    mediaNotification(notification: MediaNotification | null): void
  }
}

/** Shows the notification, or changes its texts. Without an argument, it only names the app. */
export async function showMediaNotification(
  notification: MediaNotification = { musicName: 'Velmora', musicAuthor: 'Velmora' },
): Promise<void> {
  if (isPackagedApp() && isAndroid()) await callNative('mediaNotification', notification)
}

export async function removeMediaNotification(): Promise<void> {
  if (isPackagedApp() && isAndroid()) await callNative('mediaNotification', null)
}
