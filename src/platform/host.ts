/**
 * The app's pages can also run inside the web view of another app, such as a mini program. That app, the host, then
 * offers `window.hostBridge`.
 */

export interface HostEnvironment {
  /** Whether the host is a mini program. */
  miniprogram?: boolean
  /** Whether the host is this app's own web view. */
  plus?: boolean
}

interface HostBridge {
  getEnv?(callback: (environment?: HostEnvironment) => void): void
  postMessage?(message: { data: { callback: string; params: object } }): void
}

declare global {
  interface Window {
    /** Set by the host before the page starts. */
    hostBridge?: HostBridge
  }
}

const HOST_TIMEOUT_MS = 800

export const getHostBridge = (): HostBridge => window.hostBridge ?? {}

/**
 * Asks the host what kind of app it is. Resolves with an empty record if there is no host, or if it doesn't answer in
 * time.
 */
export const getHostEnvironment = (host: HostBridge) =>
  new Promise<HostEnvironment>((resolve) => {
    if (!host.getEnv) return resolve({})
    host.getEnv((environment) => resolve(environment ?? {}))
    setTimeout(() => resolve({}), HOST_TIMEOUT_MS)
  })
