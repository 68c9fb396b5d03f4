import { bridge } from './bridge'
import { showModal } from './feedback'

declare module './bridge' {
  interface BridgeCalls {
    appRating: object
  }
}

/** The system's own question for a rating in the store; what the member answers isn't told. */
export async function askForRating(): Promise<void> {
  if (bridge()) return bridge()!.call('appRating', undefined)
  await showModal({
    title: '喜欢 Velmora 吗？',
    texts: '到 App Store 给我们评个分吧',
    confirmText: '去评分',
    cancelText: '以后再说',
  })
}
