/**
 * A sound that belongs to one page, such as background music. Lessons have a player of their own, in `audio.ts`,
 * because they go on while the app is in the background.
 */
export interface Sound {
  play(): void
  pause(): void
  /** Goes back to the start, without pausing. */
  rewind(): void
  /** Stops the sound permanently and frees its memory. */
  release(): void
}

/**
 * Creates a sound that repeats. The page must call `release` when it closes. `onPause` runs whenever the sound stops or
 * can't start: after `pause()`, when the phone rings, or because the web view allows sound only after a tap.
 */
export function createLoopingSound(src: string, onPause: () => void): Sound {
  const audio = new Audio(src)
  audio.loop = true
  audio.onpause = () => {
    // The event arrives late, and the sound may be playing again.
    if (audio.paused) onPause()
  }
  return {
    play() {
      audio.play().catch((error: Error) => {
        // `pause` and `release` abort a sound that is still loading.
        if (error.name !== 'AbortError') onPause()
      })
    },
    pause: () => audio.pause(),
    rewind() {
      audio.currentTime = 0
    },
    release() {
      audio.onpause = null
      // Browsers only free the memory when they load the element again without a source.
      audio.removeAttribute('src')
      audio.load()
    },
  }
}
