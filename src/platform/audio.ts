import { callPhone, isPackagedApp, onPhoneEvent } from './bridge'
import { showOnLockScreen, type LockScreen } from './lockScreen'
import { isAndroid } from './system'

/** The player for lessons. It plays in the background too, and is controlled from the lock screen. */

export interface Track {
  src: string
  title: string
  artist: string
  cover: string
  /** Where playing starts, in seconds. */
  startAt: number
}

export type AudioEvent =
  /** Phones also send "pause" at the end of a track, just before or just after "ended". */
  | { type: 'play' | 'pause' | 'ended' | 'error' | 'waiting' | 'ready' }
  /** The user asked for another track on the lock screen or with a headset. */
  | { type: 'next' | 'previous' }
  /** In seconds. */
  | { type: 'time'; position: number; duration: number }

type AudioListener = (event: AudioEvent) => void

export interface AudioPlayer {
  /** Replaces the current track. It doesn't start to play. */
  load(track: Track): void
  play(): void
  pause(): void
  seek(seconds: number): void
  /** Unloads the track and clears the lock screen. */
  stop(): void
}

interface MediaNotification {
  musicName: string
  musicAuthor: string
}

declare module './bridge' {
  interface BridgeCalls {
    audioLoad(track: Track): void
    audioPlay(): void
    audioPause(): void
    audioSeek(seconds: number): void
    audioStop(): void
    /** Android's notification while audio plays; `null` removes it. */
    mediaNotification(notification: MediaNotification | null): void
  }
  interface BridgeEvents {
    audio: AudioEvent
  }
}

export const createAudioPlayer = (listener: AudioListener): AudioPlayer =>
  isPackagedApp() ? createPhonePlayer(listener) : createBrowserPlayer(listener)

function createPhonePlayer(listener: AudioListener): AudioPlayer {
  onPhoneEvent('audio', listener)
  const reportError = () => listener({ type: 'error' })
  const setNotification = (notification: MediaNotification | null) => {
    if (isAndroid()) callPhone('mediaNotification', notification).catch(() => undefined)
  }
  return {
    load(track) {
      callPhone('audioLoad', track).catch(reportError)
      setNotification({ musicName: track.title, musicAuthor: track.artist })
    },
    play() {
      callPhone('audioPlay').catch(reportError)
    },
    pause() {
      callPhone('audioPause').catch(reportError)
    },
    seek(seconds) {
      callPhone('audioSeek', seconds).catch(reportError)
    },
    stop() {
      callPhone('audioStop').catch(() => undefined)
      setNotification(null)
    },
  }
}

function createBrowserPlayer(listener: AudioListener): AudioPlayer {
  const audio = new Audio()
  let lockScreenTexts: Pick<Track, 'title' | 'artist' | 'cover'> = { title: '', artist: '', cover: '' }

  const reportTime = () => {
    const duration = Number.isFinite(audio.duration) ? audio.duration : 0
    listener({ type: 'time', position: audio.currentTime, duration })
  }
  reportAudioEvents(audio, listener, reportTime)

  const play = () => {
    showOnLockScreen({ ...lockScreenTexts, buttons: lockScreenButtons })
    audio.play().catch((error: Error) => {
      // Some browsers allow sound only after a tap. Other errors mean that another track was loaded meanwhile.
      if (error.name === 'NotAllowedError') listener({ type: 'pause' })
    })
  }
  const lockScreenButtons: LockScreen['buttons'] = {
    play,
    pause: () => audio.pause(),
    nexttrack: () => listener({ type: 'next' }),
    previoustrack: () => listener({ type: 'previous' }),
    seekto({ seekTime }) {
      if (seekTime !== undefined) audio.currentTime = seekTime
    },
  }

  return {
    load({ src, startAt, ...texts }) {
      lockScreenTexts = texts
      audio.src = src
      if (startAt) audio.currentTime = startAt
    },
    play,
    pause: () => audio.pause(),
    seek(seconds) {
      audio.currentTime = seconds
      reportTime()
    },
    stop() {
      audio.removeAttribute('src')
      audio.load()
      showOnLockScreen(null)
    },
  }
}

/** Passes the events of a browser's audio element on to the listener, as a phone would send them. */
function reportAudioEvents(audio: HTMLAudioElement, listener: AudioListener, reportTime: () => void) {
  /**
   * At the end of a track, some phones send "pause" before "ended" and others after it. To make sure that the app copes
   * with both, the order alternates from track to track here.
   */
  let pausesBeforeEnd = false

  /** Unloading a track causes events, too. They are ignored. */
  const listenWhileLoaded = (name: string, handler: () => void) =>
    audio.addEventListener(name, () => {
      if (audio.hasAttribute('src')) handler()
    })

  // "playing" and "pause" arrive a moment late. By then the user may have pressed the other button.
  listenWhileLoaded('playing', () => {
    if (!audio.paused) listener({ type: 'play' })
  })
  listenWhileLoaded('pause', () => {
    if (audio.paused && (!audio.ended || pausesBeforeEnd)) listener({ type: 'pause' })
  })
  listenWhileLoaded('ended', () => {
    listener({ type: 'ended' })
    if (!pausesBeforeEnd) listener({ type: 'pause' })
    pausesBeforeEnd = !pausesBeforeEnd
  })
  listenWhileLoaded('error', () => listener({ type: 'error' }))
  listenWhileLoaded('waiting', () => listener({ type: 'waiting' }))
  listenWhileLoaded('canplay', () => listener({ type: 'ready' }))
  listenWhileLoaded('timeupdate', reportTime)
}
