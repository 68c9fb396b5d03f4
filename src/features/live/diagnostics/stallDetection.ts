const CHECK_INTERVAL_MS = 1000

/** A video without progress for this long has stalled. */
const STALL_TIMEOUT_MS = 4000

interface StallCallbacks {
  /** Runs once for each stall. */
  onStall(msWithoutProgress: number): void
  /** Runs every second as long as the video should be making progress. */
  onTick(): void
}

/**
 * Detects interruptions of a video. There are two kinds: the player reports that it is waiting for data (buffering), or
 * the position doesn't change although the video should be playing (a stall).
 */
export function createStallDetection({ onStall, onTick }: StallCallbacks) {
  let isPlaying = false
  let isPageVisible = true
  /** Whether the app keeps the video paused, because the user hasn't agreed to use mobile data. */
  let isPausedByApp = false
  /** When the player began to wait for data. `undefined` while it doesn't wait. */
  let bufferingSince: number | undefined
  let lastProgressAt = Date.now()
  let isStalled = false
  const isInterrupted = () => isStalled || bufferingSince !== undefined

  function checkProgress() {
    // A player that is waiting for data should receive some, even while the video is paused.
    const shouldProgress = isPlaying || bufferingSince !== undefined
    if (!isPageVisible || isPausedByApp || !shouldProgress) return
    const msWithoutProgress = Date.now() - lastProgressAt
    if (!isStalled && msWithoutProgress >= STALL_TIMEOUT_MS) {
      isStalled = true
      onStall(msWithoutProgress)
    }
    onTick()
  }
  const timer = setInterval(checkProgress, CHECK_INTERVAL_MS)

  function resetStall() {
    lastProgressAt = Date.now()
    bufferingSince = undefined
    isStalled = false
  }

  return {
    isInterrupted,
    isPausedByApp: () => isPausedByApp,
    /** When the player began to wait for data. `undefined` if it isn't waiting. */
    getBufferingSince: () => bufferingSince,
    /** When the current interruption began. Only valid if `isInterrupted` returns true. */
    getInterruptedAt: () => bufferingSince ?? lastProgressAt,

    // Call these for the events of the player and the page.

    /** A new source starts to play immediately. */
    onNewSource() {
      isPlaying = true
      resetStall()
    },
    /** The position has changed. */
    onProgress: resetStall,
    onPlay() {
      isPlaying = true
      isPausedByApp = false
      // The time of the pause doesn't count as a stall.
      if (!isInterrupted()) lastProgressAt = Date.now()
    },
    /** The video is paused or over. */
    onPause() {
      isPlaying = false
    },
    onWaiting() {
      bufferingSince ??= Date.now()
    },
    setPausedByApp(isPaused: boolean) {
      isPausedByApp = isPaused
    },
    onPageShow() {
      isPageVisible = true
      resetStall() // The time in the background doesn't count as a stall.
    },
    onPageHide() {
      isPageVisible = false
    },
    stop: () => clearInterval(timer),
  }
}
