/** A page's own sound, beside the player of lessons. It never goes on in the background, so the web view plays it on phones too. */

export interface Sound {
  play(): void
  pause(): void
  rewind(): void
  /** Silence for good. */
  release(): void
}

/** Plays round and round. `stopped` hears of a silence that nobody asked for: a call, or a web view that wants a tap first. */
export function openLoop(src: string, stopped: () => void): Sound {
  const audio = new Audio(src)
  audio.loop = true
  audio.onpause = () => audio.paused && stopped()
  return {
    play() {
      audio.play().catch((error: Error) => error.name === 'NotAllowedError' && stopped())
    },
    pause: () => audio.pause(),
    rewind() {
      audio.currentTime = 0
    },
    release() {
      audio.onpause = null
      audio.removeAttribute('src')
      audio.load()
    },
  }
}
