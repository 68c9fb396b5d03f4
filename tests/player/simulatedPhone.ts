/**
 * Simulates the phone that plays the recordings of the packaged app. Import this file before the test plays anything: the
 * app looks for `window.velmoraBridge` when it first plays a recording.
 */

import type { AudioEvent, Track } from '@/platform/audio'
import type { NativeBridge } from '@/platform/bridge'

type AudioListener = (event: AudioEvent) => void
let notifyApp: AudioListener = () => {}

export const phone = {
  /** The recording that the phone has loaded. */
  track: undefined as Track | undefined,
  isPlaying: false,
  /** Sends an event about the recording to the app. */
  sendEvent: (event: AudioEvent) => notifyApp(event),
}

/** The length of every recording, unless the test passes another one. */
export const RECORDING_SECONDS = 300

/** Tells the app that the phone has played the recording up to this second. */
export const playUntil = (position: number, duration = RECORDING_SECONDS) =>
  phone.sendEvent({ type: 'time', position, duration })

export function playToEnd(duration = RECORDING_SECONDS) {
  playUntil(duration, duration)
  phone.isPlaying = false
  phone.sendEvent({ type: 'ended' })
}

const bridgeMethods: Record<string, (track: Track) => void> = {
  audioLoad(track) {
    phone.track = track
    phone.isPlaying = false
  },
  audioPlay() {
    if (!phone.track) throw new Error('The app plays before it has loaded a recording')
    phone.isPlaying = true
    phone.sendEvent({ type: 'play' })
  },
  audioPause() {
    phone.isPlaying = false
    phone.sendEvent({ type: 'pause' })
  },
  audioStop() {
    phone.isPlaying = false
    phone.track = undefined
  },
}
const bridge: NativeBridge = {
  os: 'android',
  on(name, listener) {
    if (name === 'audio') notifyApp = listener as AudioListener
    return () => {}
  },
  async call(name, argument) {
    bridgeMethods[name]?.(argument as Track) // other calls, such as those for seeking, have no effect here
  },
}
window.velmoraBridge = bridge
