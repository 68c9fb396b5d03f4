import type { AudioListener, AudioPlayer, Track } from '../audio'
import { clearLockScreen, showOnLockScreen, type LockScreen } from '../lockScreen'

/** Plays lessons in a browser, and sends the same events as a phone. */
export function createBrowserPlayer(listener: AudioListener): AudioPlayer {
  const audio = new Audio()
  let track: Pick<Track, 'title' | 'artist' | 'cover'> = { title: '', artist: '', cover: '' }

  const lockScreenButtons: LockScreen['buttons'] = {
    play,
    pause: () => audio.pause(),
    nexttrack: () => listener({ type: 'next' }),
    previoustrack: () => listener({ type: 'previous' }),
    seekto({ seekTime }) {
      if (seekTime !== undefined) audio.currentTime = seekTime
    },
  }

  function play() {
    showOnLockScreen({ ...track, buttons: lockScreenButtons })
    audio.play().catch((error: Error) => {
      // Some browsers allow sound only after a tap. If the track can't be loaded, "error" is sent as well, and if the
      // user has paused or changed the track meanwhile, nothing is wrong.
      if (error.name === 'NotAllowedError') listener({ type: 'pause' })
    })
  }

  forwardEvents(audio, listener)
  return {
    load({ src, startAt, title, artist, cover }) {
      track = { title, artist, cover }
      audio.src = src
      if (startAt) audio.currentTime = startAt
    },
    play,
    pause: () => audio.pause(),
    seek(seconds) {
      audio.currentTime = seconds
      // The browser's own event comes only once it has loaded the new position.
      sendTime(audio, listener)
    },
    stop() {
      audio.removeAttribute('src')
      audio.load()
      clearLockScreen()
    },
  }
}

/** Passes the events of the audio element on to the listener. */
function forwardEvents(audio: HTMLAudioElement, listener: AudioListener) {
  /** Unloading a track causes events, too. They are ignored. */
  const listenWhileLoaded = (name: string, handler: () => void) =>
    audio.addEventListener(name, () => {
      if (audio.hasAttribute('src')) handler()
    })

  // "playing" and "pause" arrive a moment late. By then the user may have pressed the other button.
  listenWhileLoaded('playing', () => {
    if (!audio.paused) listener({ type: 'play' })
  })

  /**
   * At the end of a track, some phones send "pause" before "ended" and others after it. So that the app is tried with
   * both, the order alternates here from track to track. Browsers themselves send "pause" first.
   */
  let isPauseSentAfterEnd = true
  listenWhileLoaded('pause', () => {
    const isSentLater = audio.ended && isPauseSentAfterEnd
    if (audio.paused && !isSentLater) listener({ type: 'pause' })
  })
  listenWhileLoaded('ended', () => {
    listener({ type: 'ended' })
    if (isPauseSentAfterEnd) listener({ type: 'pause' })
    isPauseSentAfterEnd = !isPauseSentAfterEnd
  })

  listenWhileLoaded('error', () => listener({ type: 'error' }))
  listenWhileLoaded('waiting', () => listener({ type: 'waiting' }))
  listenWhileLoaded('canplay', () => listener({ type: 'ready' }))
  listenWhileLoaded('timeupdate', () => sendTime(audio, listener))
}

function sendTime(audio: HTMLAudioElement, listener: AudioListener) {
  // The duration is `NaN` until the track has loaded, and infinite for streams.
  const duration = Number.isFinite(audio.duration) ? audio.duration : 0
  listener({ type: 'time', position: audio.currentTime, duration })
}
