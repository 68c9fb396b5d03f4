/** The other way round: a page of ours inside somebody's web view, such as a mini program's. */

export interface HostEnvironment {
  miniprogram?: boolean
  /** The app's own web view. */
  plus?: boolean
}

interface HostBridge {
  getEnv?(answer: (environment?: HostEnvironment) => void): void
  postMessage?(message: { data: { callback: string; params: object } }): void
}

declare global {
  interface Window {
    /** A host puts it there before the page starts. */
    hostBridge?: HostBridge
  }
}

export const hostBridge = (): HostBridge => window.hostBridge ?? {}

const PATIENCE_MS = 800

/** A host that doesn't answer in time counts as none. */
export const hostEnvironment = (host: HostBridge) =>
  new Promise<HostEnvironment>((done) => {
    if (!host.getEnv) return done({})
    setTimeout(done, PATIENCE_MS, {})
    host.getEnv((environment) => done(environment ?? {}))
  })
