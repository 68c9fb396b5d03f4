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
     * The user tapped a message with this payload. If the tap has started the app, the phone sends the event once the
     * page listens.
     */
    pushClick: string
    pushReceive: undefined
  }
}

interface PushHandlers {
  /** The user tapped a message. */
  onTap(payload: string): void
  /** A message arrived. */
  onReceive(): void
}

/** Called once, when the app starts. */
export function onPushMessage(handlers: PushHandlers) {
  if (isPackagedApp()) {
    onNativeEvent('pushClick', handlers.onTap)
    onNativeEvent('pushReceive', handlers.onReceive)
  } else {
    mockHandlers = handlers
  }
}

/** Returns the id to which the server sends push messages. It is empty while the phone isn't registered yet. */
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
    /** The payload says whether the app was closed (`offline`) or open (`online`) when the message arrived. */
    tapPushMessage?(payload: 'offline' | 'online'): void
    receivePushMessage?(): void
  }
}
addPhoneCommands({
  tapPushMessage: (payload) => mockHandlers?.onTap(payload),
  receivePushMessage: () => mockHandlers?.onReceive(),
})
