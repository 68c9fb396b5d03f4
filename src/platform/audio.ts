import { bridge, type PhoneBridge } from './bridge'
import { showOnLockScreen, type LockScreen } from './lockScreen'

/** The phone's one player of recordings: it goes on in the background and stands on the lock screen. */

export interface Track {
  src: string
  title: string
  artist: string
  cover: string
  /** Where it starts, in seconds. */
  from: number
}

export type AudioNews =
  /** Phones also tell "pause" around the end of a recording, just before it or just after. */
  | { what: 'play' | 'pause' | 'ended' | 'error' | 'waiting' | 'ready' }
  /** Asked for from outside the app: on the lock screen, by a headset. */
  | { what: 'next' | 'previous' }
  | { what: 'time'; position: number; duration: number }

export interface AudioPlayer {
  /** Takes the place of what was there; it doesn't start by itself. */
  load(track: Track): void
  play(): void
  pause(): void
  seek(seconds: number): void
  /** Silence, and nothing left on the lock screen. */
  stop(): void
}

declare module './bridge' {
  interface BridgeCalls {
    audioLoad: { send: Track }
    audioPlay: object
    audioPause: object
    audioSeek: { send: number }
    audioStop: object
    /** Android's notification while something plays; `null` takes it away. */
    mediaNotification: { send: { musicName: string; musicAuthor: string } | null }
  }
  interface BridgeEvents {
    audio: AudioNews
  }
}

export const openAudio = (heard: (news: AudioNews) => void): AudioPlayer =>
  bridge() ? phonePlayer(bridge()!, heard) : browserPlayer(heard)

function phonePlayer(phone: PhoneBridge, heard: (news: AudioNews) => void): AudioPlayer {
  phone.on('audio', heard)
  const failed = () => heard({ what: 'error' })
  const notify = (words: { musicName: string; musicAuthor: string } | null) => {
    if (phone.os === 'android') phone.call('mediaNotification', words).catch(() => undefined)
  }
  return {
    load(track) {
      phone.call('audioLoad', track).catch(failed)
      notify({ musicName: track.title, musicAuthor: track.artist })
    },
    play: () => {
      phone.call('audioPlay', undefined).catch(failed)
    },
    pause: () => {
      phone.call('audioPause', undefined).catch(failed)
    },
    seek: (seconds) => {
      phone.call('audioSeek', seconds).catch(failed)
    },
    stop() {
      phone.call('audioStop', undefined).catch(() => undefined)
      notify(null)
    },
  }
}

function browserPlayer(heard: (news: AudioNews) => void): AudioPlayer {
  const audio = new Audio()
  let track: Pick<Track, 'title' | 'artist' | 'cover'> = { title: '', artist: '', cover: '' }
  /** How it tells the next end; phones do it either way. */
  let pausesFirst = false
  const loaded = () => audio.hasAttribute('src')
  const time = () =>
    heard({ what: 'time', position: audio.currentTime, duration: Number.isFinite(audio.duration) ? audio.duration : 0 })
  const on = (name: string, run: () => void) =>
    audio.addEventListener(name, () => {
      if (loaded()) run()
    })

  // These come a moment late: the member may have thought better of it.
  on('playing', () => {
    if (!audio.paused) heard({ what: 'play' })
  })
  on('pause', () => {
    if (audio.paused && (!audio.ended || pausesFirst)) heard({ what: 'pause' })
  })
  on('ended', () => {
    heard({ what: 'ended' })
    if (!pausesFirst) heard({ what: 'pause' })
    pausesFirst = !pausesFirst
  })
  on('error', () => heard({ what: 'error' }))
  on('waiting', () => heard({ what: 'waiting' }))
  on('canplay', () => heard({ what: 'ready' }))
  on('timeupdate', time)

  const play = () => {
    showOnLockScreen({ ...track, buttons })
    audio.play().catch((error: Error) => {
      // A browser may want a tap first; a track that was replaced meanwhile is no news.
      if (error.name === 'NotAllowedError') heard({ what: 'pause' })
    })
  }
  const buttons: LockScreen['buttons'] = {
    play,
    pause: () => audio.pause(),
    nexttrack: () => heard({ what: 'next' }),
    previoustrack: () => heard({ what: 'previous' }),
    seekto({ seekTime }) {
      if (seekTime !== undefined) audio.currentTime = seekTime
    },
  }

  return {
    load({ src, from, ...words }) {
      track = words
      audio.src = src
      if (from) audio.currentTime = from
    },
    play,
    pause: () => audio.pause(),
    seek(seconds) {
      audio.currentTime = seconds
      time()
    },
    stop() {
      audio.removeAttribute('src')
      audio.load()
      showOnLockScreen(null)
    },
  }
}
