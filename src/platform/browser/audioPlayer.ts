import type { AudioListener, AudioPlayer, Track } from '../audio'
import { showOnLockScreen, type LockScreenContent } from '../lockScreen'

type TrackInfo = Pick<Track, 'title' | 'artist' | 'cover'>

/** Plays lessons in a browser, and sends the same events as a phone. */
export function createBrowserPlayer(listener: AudioListener): AudioPlayer {
  const audio = new Audio()
  let trackInfo: TrackInfo = { title: '', artist: '', cover: '' }
  let clearLockScreen = () => {}

  const actionHandlers: LockScreenContent['actionHandlers'] = {
    play,
    pause: () => audio.pause(),
    nexttrack: () => listener({ type: 'next' }),
    previoustrack: () => listener({ type: 'previous' }),
    seekto({ seekTime }) {
      if (seekTime !== undefined) audio.currentTime = seekTime
    },
  }

  function play() {
    clearLockScreen = showOnLockScreen({ ...trackInfo, actionHandlers })
    audio.play().catch((error: Error) => {
      // Some browsers block sound until the user taps, so the track stays paused. All other errors can be ignored: if
      // the track can't be loaded, the audio element also sends "error", and an `AbortError` only means that the user
      // has paused or changed the track.
      if (error.name === 'NotAllowedError') listener({ type: 'pause' })
    })
  }

  forwardEvents(audio, listener)
  return {
    load({ src, startAt, title, artist, cover }) {
      trackInfo = { title, artist, cover }
      audio.src = src
      // Also if it is 0: the position of a previous track that was never loaded would apply to this one.
      audio.currentTime = startAt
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

  // "playing" and "pause" arrive a moment late, when the user may already have pressed the other button. So both are
  // only passed on if the player is still in that state.
  listenWhileLoaded('playing', () => {
    if (!audio.paused) listener({ type: 'play' })
  })

  /**
   * At the end of a track, browsers send "pause" before "ended". Some phones do that too, and others send it
   * afterwards. To show faults with either order during development, the order alternates here from track to track.
   */
  let sendsPauseAfterEnded = true
  listenWhileLoaded('pause', () => {
    const willFollowEnded = audio.ended && sendsPauseAfterEnded
    if (audio.paused && !willFollowEnded) listener({ type: 'pause' })
  })
  listenWhileLoaded('ended', () => {
    listener({ type: 'ended' })
    if (sendsPauseAfterEnded) listener({ type: 'pause' })
    sendsPauseAfterEnded = !sendsPauseAfterEnded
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
