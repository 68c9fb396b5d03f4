/** Push messages from the server. */

import { callNative, isPackagedApp, onNativeEvent } from './bridge'
import { addPhoneCommands } from './browser/phoneCommands'
import { platformStorage } from './storage'

declare module './bridge' {
  interface BridgeCalls {
    pushClientId(): string
  }
  interface BridgeEvents {
    /**
     * The user tapped a message with this payload. If the tap has started the app, the phone keeps the event until
     * `setPushHandlers` is called.
     */
    pushClick: string
    pushReceive: undefined
  }
}

interface PushHandlers {
  /**
   * The user tapped a message. The payload is `offline` if the app was closed when the message arrived, and `online` if
   * it was open. The server may also send other payloads.
   */
  onTap(payload: string): void
  /** A message arrived. */
  onReceive(): void
}

/** Sets the functions that handle push messages. Call this only once, when the app starts. */
export function setPushHandlers(handlers: PushHandlers) {
  if (isPackagedApp()) {
    onNativeEvent('pushClick', handlers.onTap)
    onNativeEvent('pushReceive', handlers.onReceive)
  } else {
    mockHandlers = handlers
  }
}

/** Returns the id to which the server sends push messages, or an empty string if the phone isn't registered yet. */
export async function getPushClientId(): Promise<string> {
  if (isPackagedApp()) return callNative('pushClientId')
  const storedId = platformStorage.get<string>(MOCK_ID_KEY)
  if (storedId) return storedId
  const newId = `browser-${Math.random().toString(36).slice(2)}`
  platformStorage.set(MOCK_ID_KEY, newId)
  return newId
}

// The mock for browsers

const MOCK_ID_KEY = 'pushClientId'
let mockHandlers: PushHandlers | undefined

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Simulates that the user taps a message. `PushHandlers` explains the payload. */
    tapPushMessage?(payload: 'offline' | 'online'): void
    receivePushMessage?(): void
  }
}
addPhoneCommands({
  tapPushMessage: (payload) => mockHandlers?.onTap(payload),
  receivePushMessage: () => mockHandlers?.onReceive(),
})
