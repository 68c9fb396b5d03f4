import { shallowReactive } from 'vue'

/** The server's information about a newer version of the app. */
export interface Release {
  /** Truthy if there is a newer version. */
  update: unknown
  /** On Android the address of the package, on iOS that of the store. */
  address: string
}

/** What the app learns from the server once per start. The files in `services/update` and `app/start.ts` fill it in. */
export const launchState = shallowReactive({
  /** Whether there is a newer version, which `updateRes` describes. `undefined` until the server has responded. */
  update: undefined as boolean | undefined,
  updateRes: {} as Partial<Release>,
  /** The iOS version in the store. `undefined` until the server has responded, and empty if the response names none. */
  onlineVersion: undefined as string | undefined,
  /** Whether the iOS home tab shows the content that is hidden while Apple reviews a new version. Never rejects. */
  iosHomeConfigVisibilityPromise: Promise.resolve(true),
})
