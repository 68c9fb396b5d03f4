import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp, onPhoneEvent } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    networkType(): string
  }
  interface BridgeEvents {
    networkType: string
    /** Whether the phone is connected. */
    network: boolean
  }
}

// Browsers don't tell the type of their network, so it is a mock.
let mockNetworkType = 'wifi'
const mockTypeListeners = new Set<(type: string) => void>()

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    network?(isConnected: boolean): void
    networkType?(type: string): void
  }
}
addPhoneCommands({
  network(isConnected) {
    dispatchEvent(new Event(isConnected ? 'online' : 'offline'))
  },
  networkType(type) {
    mockNetworkType = type
    mockTypeListeners.forEach((listener) => listener(type))
  },
})

/** Calls the listener when the connection is lost or back. It isn't called for the state at the start. */
export function onConnectionChange(listener: (isConnected: boolean) => void) {
  if (isPackagedApp()) {
    onPhoneEvent('network', listener)
    return
  }
  addEventListener('online', () => listener(true))
  addEventListener('offline', () => listener(false))
}

/** Resolves with "wifi", "4g", "none" or the like. */
export const getNetworkType = async () => (isPackagedApp() ? callPhone('networkType') : mockNetworkType)

/** Returns a function that removes the listener. */
export function onNetworkTypeChange(listener: (type: string) => void): () => void {
  if (isPackagedApp()) return onPhoneEvent('networkType', listener)
  mockTypeListeners.add(listener)
  return () => mockTypeListeners.delete(listener)
}
