import { callNative, isPackagedApp } from './bridge'
import { showModal } from './feedback'

declare module './bridge' {
  interface BridgeCalls {
    appRating(): void
  }
}

/** Shows the system's prompt to rate the app in the store. The system doesn't report what the user has chosen. */
export async function askForRating(): Promise<void> {
  if (isPackagedApp()) return callNative('appRating')
  await showModal({
    title: '喜欢 Velmora 吗？',
    texts: '到 App Store 给我们评个分吧',
    confirmText: '去评分',
    cancelText: '以后再说',
  })
}
