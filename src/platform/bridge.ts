/**
 * What the packaged app puts into the page: one object that carries calls to the phone and events from it.
 * Each capability names its own calls and events by adding to these two interfaces from its own file.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BridgeCalls {}

export interface BridgeEvents {
  /** The phone's back key. */
  back: undefined
  appShow: undefined
  appHide: undefined
}

export interface PhoneBridge {
  os: 'android' | 'ios'
  call<K extends keyof BridgeCalls>(
    name: K,
    fields: BridgeCalls[K] extends { send: infer S } ? S : undefined,
  ): Promise<BridgeCalls[K] extends { answer: infer A } ? A : void>
  on<K extends keyof BridgeEvents>(name: K, heard: (detail: BridgeEvents[K]) => void): () => void
}

declare global {
  interface Window {
    velmoraBridge?: PhoneBridge
  }
}

/** The bridge of the packaged app; in a browser there is none, and each capability shows its stand-in. */
export const bridge = (): PhoneBridge | undefined => window.velmoraBridge
