/** The player for lessons. It plays in the background too, and is controlled from the lock screen. */

import { callNative, isPackagedApp, onNativeEvent } from './bridge'
import { createBrowserPlayer } from './browser/audioPlayer'
import { removeMediaNotification, showMediaNotification } from './mediaNotification'

export interface Track {
  src: string
  title: string
  artist: string
  cover: string
  /** Where playing starts, in seconds. */
  startAt: number
}

export type AudioEvent =
  /**
   * At the end of a track, phones also send "pause", just before or just after "ended". This "pause" doesn't mean that
   * the user has paused.
   */
  | { type: 'play' | 'pause' | 'ended' | 'error' | 'waiting' | 'ready' }
  /** The user asked for another track on the lock screen or with a headset. */
  | { type: 'next' | 'previous' }
  /** In seconds. */
  | { type: 'time'; position: number; duration: number }

export type AudioListener = (event: AudioEvent) => void

export interface AudioPlayer {
  /** Replaces the current track, but doesn't start playing. */
  load(track: Track): void
  play(): void
  pause(): void
  seek(seconds: number): void
  /** Unloads the track and clears the lock screen. */
  stop(): void
}

declare module './bridge' {
  interface BridgeCalls {
    audioLoad(track: Track): void
    audioPlay(): void
    audioPause(): void
    audioSeek(seconds: number): void
    audioStop(): void
  }
  interface BridgeEvents {
    audio: AudioEvent
  }
}

/** Creates the player. Call this only once, because the listener is never removed. */
export const createAudioPlayer = (listener: AudioListener): AudioPlayer =>
  isPackagedApp() ? createPhonePlayer(listener) : createBrowserPlayer(listener)

function createPhonePlayer(listener: AudioListener): AudioPlayer {
  onNativeEvent('audio', listener)
  const reportError = () => listener({ type: 'error' })
  return {
    load(track) {
      callNative('audioLoad', track).catch(reportError)
      // Without the notification, the track still plays.
      showMediaNotification({ musicName: track.title, musicAuthor: track.artist }).catch(() => undefined)
    },
    play() {
      callNative('audioPlay').catch(reportError)
    },
    pause() {
      callNative('audioPause').catch(reportError)
    },
    seek(seconds) {
      callNative('audioSeek', seconds).catch(reportError)
    },
    stop() {
      callNative('audioStop').catch(() => undefined)
      removeMediaNotification().catch(() => undefined)
    },
  }
}
