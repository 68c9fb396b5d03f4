import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp, onPhoneEvent } from './bridge'
import { runtimeStorage } from './storage'

/** Push messages from the server. */

declare module './bridge' {
  interface BridgeCalls {
    /** Returns an empty string if the phone isn't registered yet. */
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
  click(payload: string): void
  /** A message arrived. */
  receive(): void
}
let browserHandlers: PushHandlers | undefined

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    pushClick?(payload: 'offline' | 'online'): void
    pushReceive?(): void
  }
}
addPhoneCommands({
  pushClick: (payload) => browserHandlers?.click(payload),
  pushReceive: () => browserHandlers?.receive(),
})

export function onPushMessage(handlers: PushHandlers) {
  if (isPackagedApp()) {
    onPhoneEvent('pushClick', handlers.click)
    onPhoneEvent('pushReceive', handlers.receive)
  } else {
    browserHandlers = handlers
  }
}

/** The server sends push messages to this id. */
export async function getPushClientId(): Promise<string> {
  if (isPackagedApp()) return callPhone('pushClientId')
  const storedId = runtimeStorage.get<string>('pushClientId')
  if (storedId) return storedId
  const newId = `browser-${Math.random().toString(36).slice(2)}`
  runtimeStorage.set('pushClientId', newId)
  return newId
}
