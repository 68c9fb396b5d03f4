/**
 * The bridge between the web app and the native app that packages it.
 *
 * The app runs packaged on a phone, or in a browser. Each file in this folder offers one capability, such as the album
 * or payments, and chooses with `isPackagedApp()`:
 * - on a phone it uses `callNative` and `onNativeEvent`
 * - in a browser it uses what the browser can do, or a mock from `./browser`
 */

/**
 * The functions of the native app, with at most one parameter each. The files in this folder add the functions that
 * they need, and declare the plain result, since `callNative` turns it into a promise:
 *
 *     declare module './bridge' {
 *       interface BridgeCalls {
 *         saveToAlbum(path: string): void
 *       }
 *     }
 *
 * The native app implements these names, so don't change them. `docs/packaged-app.md` lists them.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- The other files add the members.
export interface BridgeCalls {}

/**
 * The events that the native app sends, with the type of their detail. Each file in this folder adds the events that it
 * needs, as in `BridgeCalls`.
 */
export interface BridgeEvents {
  /** The user pressed the phone's back key. */
  back: undefined
}

/** The packaged app puts this object into the page before any script runs. */
export interface NativeBridge {
  os: 'android' | 'ios'
  call(name: string, argument: unknown): Promise<unknown>
  /**
   * Adds a listener, and returns a function that removes it. With the type `never`, this accepts listeners for any
   * event. `onNativeEvent` checks that a listener fits its event.
   */
  on(name: string, listener: (detail: never) => void): () => void
}

declare global {
  interface Window {
    velmoraBridge?: NativeBridge
  }
}

/** Whether the app runs packaged on a phone. If not, it runs in a browser. */
export const isPackagedApp = (): boolean => Boolean(window.velmoraBridge)

/** Calls a function of the native app. Call this only if `isPackagedApp()` is true. */
export function callNative<K extends keyof BridgeCalls>(
  name: K,
  // A rest parameter, so that functions without a parameter can be called as `callNative('name')`.
  ...[argument]: Parameters<BridgeCalls[K]>
): Promise<ReturnType<BridgeCalls[K]>> {
  return window.velmoraBridge!.call(name, argument) as Promise<ReturnType<BridgeCalls[K]>>
}

/**
 * Listens to an event of the native app, and returns a function that removes the listener. Call this only if
 * `isPackagedApp()` is true.
 */
export function onNativeEvent<K extends keyof BridgeEvents>(
  name: K,
  listener: (detail: BridgeEvents[K]) => void,
): () => void {
  return window.velmoraBridge!.on(name, listener)
}
