/**
 * The connection between the app's pages and the phone.
 *
 * The app runs packaged on a phone, or in a browser. Each file in this folder offers one capability, such as the album
 * or payments, and chooses with `isPackagedApp()`:
 * - on a phone it uses `callPhone` and `onPhoneEvent`
 * - in a browser it uses what the browser can do, or a mock from `./browser`
 */

/** The functions that the phone offers. Each file in this folder adds its own. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BridgeCalls {}

/** The events that the phone sends, with the type of their detail. Each file in this folder adds its own. */
export interface BridgeEvents {
  /** The user pressed the phone's back key. */
  back: undefined
  appShow: undefined
  appHide: undefined
}

/** The packaged app puts this object into the page before any script runs. */
export interface PhoneBridge {
  os: 'android' | 'ios'
  call(name: string, argument: unknown): Promise<unknown>
  /** Returns a function that removes the listener. */
  on(name: string, listener: (detail: never) => void): () => void
}

declare global {
  interface Window {
    velmoraBridge?: PhoneBridge
  }
}

/** True in the packaged app on a phone, false in a browser. */
export const isPackagedApp = (): boolean => Boolean(window.velmoraBridge)

/** Calls a function of the phone. Only for the packaged app. */
export function callPhone<K extends keyof BridgeCalls>(
  name: K,
  ...args: Parameters<BridgeCalls[K]>
): Promise<ReturnType<BridgeCalls[K]>> {
  return window.velmoraBridge!.call(name, args[0]) as Promise<ReturnType<BridgeCalls[K]>>
}

/** Listens to an event of the phone. Only for the packaged app. Returns a function that removes the listener. */
export function onPhoneEvent<K extends keyof BridgeEvents>(
  name: K,
  listener: (detail: BridgeEvents[K]) => void,
): () => void {
  return window.velmoraBridge!.on(name, listener)
}
