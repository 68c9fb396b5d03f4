/** Whether the phone is connected, and through which type of network. */

import { callNative, isPackagedApp, onNativeEvent } from './bridge'
import { addPhoneCommands } from './browser/phoneCommands'

declare module './bridge' {
  interface BridgeCalls {
    /** Returns a name such as "wifi", "4g" or "none". */
    networkType(): string
  }
  interface BridgeEvents {
    /** The connection was lost (false) or restored (true). */
    network: boolean
    /** The phone has changed to another type of network. */
    networkType: string
  }
}

/**
 * Calls the listener each time the connection is lost or restored, but not with the current state. The listener can't
 * be removed.
 */
export function onConnectionChange(listener: (isConnected: boolean) => void) {
  if (isPackagedApp()) {
    onNativeEvent('network', listener)
    return
  }
  addEventListener('online', () => listener(true))
  addEventListener('offline', () => listener(false))
}

export async function getNetworkType(): Promise<string> {
  return isPackagedApp() ? callNative('networkType') : mockType
}

/**
 * Calls the listener when the phone changes to another type of network. Returns a function that removes the listener.
 */
export function onNetworkTypeChange(listener: (type: string) => void): () => void {
  if (isPackagedApp()) return onNativeEvent('networkType', listener)
  mockTypeListeners.add(listener)
  return () => mockTypeListeners.delete(listener)
}

// The mock for browsers, which don't report the type of their network

let mockType = 'wifi'
const mockTypeListeners = new Set<(type: string) => void>()

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Simulates that the connection is lost or restored. */
    setConnected?(isConnected: boolean): void
    /** Simulates a change to another network, such as from "wifi" to "4g". */
    setNetworkType?(type: string): void
  }
}
addPhoneCommands({
  setConnected(isConnected) {
    dispatchEvent(new Event(isConnected ? 'online' : 'offline'))
  },
  setNetworkType(type) {
    mockType = type
    mockTypeListeners.forEach((listener) => listener(type))
  },
})
