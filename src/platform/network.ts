import { bridge } from './bridge'
import { addPhoneTools } from './standIn'

declare module './bridge' {
  interface BridgeCalls {
    networkType: { answer: string }
  }
  interface BridgeEvents {
    networkType: string
    /** Whether the phone is connected now. */
    network: boolean
  }
}
declare module './standIn' {
  interface PhoneTools {
    network?(connected: boolean): void
    networkType?(type: string): void
  }
}

/** A browser doesn't tell how it is connected. */
let pretendedType = 'wifi'
const typeListeners = new Set<(type: string) => void>()

addPhoneTools({
  network(connected) {
    dispatchEvent(new Event(connected ? 'online' : 'offline'))
  },
  networkType(type) {
    pretendedType = type
    typeListeners.forEach((heard) => heard(type))
  },
})

/** Hears of every change, not of the state at the start. */
export function onNetwork(heard: (connected: boolean) => void) {
  if (bridge()) {
    bridge()!.on('network', heard)
    return
  }
  addEventListener('online', () => heard(true))
  addEventListener('offline', () => heard(false))
}

/** Such as "wifi", "4g" or "none". */
export const networkType = async () => (bridge() ? bridge()!.call('networkType', undefined) : pretendedType)

/** Answers how to stop listening. */
export function onNetworkType(heard: (type: string) => void): () => void {
  if (bridge()) return bridge()!.on('networkType', heard)
  typeListeners.add(heard)
  return () => typeListeners.delete(heard)
}
