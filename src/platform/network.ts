import { bridge } from './bridge'
import { addPhoneTools } from './standIn'

declare module './bridge' {
  interface BridgeEvents {
    /** Whether the phone is connected now. */
    network: boolean
  }
}
declare module './standIn' {
  interface PhoneTools {
    network?(connected: boolean): void
  }
}

addPhoneTools(
  {
    network: (connected: boolean) => {
      dispatchEvent(new Event(connected ? 'online' : 'offline'))
    },
  },
  ['network(false | true): 网络断开、恢复的提示'],
)

/** Hears of every change, not of the state at the start. */
export function onNetwork(heard: (connected: boolean) => void) {
  if (bridge()) {
    bridge()!.on('network', heard)
    return
  }
  addEventListener('online', () => heard(true))
  addEventListener('offline', () => heard(false))
}
