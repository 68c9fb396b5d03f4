/**
 * The connection between the app's pages and the native part of the packaged app.
 *
 * The app runs packaged on a phone, or in a browser. Each file in this folder offers one capability, such as the album
 * or payments, and chooses with `isPackagedApp()`:
 * - on a phone it uses `callNative` and `onNativeEvent`
 * - in a browser it uses what the browser can do, or a mock from `./browser`
 */

/**
 * The native functions, which have at most one parameter. Each file in this folder adds its own. Their names are fixed,
 * because the developers of the native part find them in `docs/packaged-app.md`.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BridgeCalls {}

/** The events that the native part sends, with the type of their detail. Each file in this folder adds its own. */
export interface BridgeEvents {
  /** The user pressed the phone's back key. */
  back: undefined
}

/** The packaged app puts this object into the page before any script runs. */
export interface NativeBridge {
  os: 'android' | 'ios'
  call(name: string, argument: unknown): Promise<unknown>
  /**
   * Returns a function that removes the listener. `never` accepts listeners for every type of detail; `onNativeEvent`
   * checks the actual type.
   */
  on(name: string, listener: (detail: never) => void): () => void
}

declare global {
  interface Window {
    velmoraBridge?: NativeBridge
  }
}

/** True in the packaged app on a phone, false in a browser. */
export const isPackagedApp = (): boolean => Boolean(window.velmoraBridge)

/** Calls a native function. Only for the packaged app. */
export function callNative<K extends keyof BridgeCalls>(
  name: K,
  ...[argument]: Parameters<BridgeCalls[K]>
): Promise<ReturnType<BridgeCalls[K]>> {
  return window.velmoraBridge!.call(name, argument) as Promise<ReturnType<BridgeCalls[K]>>
}

/** Listens to an event of the native part. Only for the packaged app. Returns a function that removes the listener. */
export function onNativeEvent<K extends keyof BridgeEvents>(
  name: K,
  listener: (detail: BridgeEvents[K]) => void,
): () => void {
  return window.velmoraBridge!.on(name, listener)
}
