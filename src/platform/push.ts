import { bridge } from './bridge'
import { addPhoneTools } from './standIn'
import { runtimeStorage } from './storage'

/** Messages that the push service brings while nobody looks, and taps on them. */

declare module './bridge' {
  interface BridgeCalls {
    /** Empty where the phone isn't registered yet. */
    pushClientId: { answer: string }
  }
  interface BridgeEvents {
    /** With the message's payload. A tap that started the app is kept until somebody listens. */
    pushClick: string
    pushReceive: undefined
  }
}
declare module './standIn' {
  interface PhoneTools {
    pushClick?(payload: 'offline' | 'online'): void
    pushReceive?(): void
  }
}

interface Heard {
  click(payload: string): void
  receive(): void
}
let heard: Heard | undefined

addPhoneTools({ pushClick: (payload) => heard?.click(payload), pushReceive: () => heard?.receive() })

export function onPush(handlers: Heard) {
  heard = handlers
  bridge()?.on('pushClick', handlers.click)
  bridge()?.on('pushReceive', handlers.receive)
}

/** By this id the server reaches this phone. */
export async function pushClientId(): Promise<string> {
  if (bridge()) return bridge()!.call('pushClientId', undefined)
  const known = runtimeStorage.get<string>('pushClientId')
  if (known) return known
  const made = `browser-${Math.random().toString(36).slice(2)}`
  runtimeStorage.set('pushClientId', made)
  return made
}
