const CHECK_INTERVAL_MS = 1000
const STALL_TIMEOUT_MS = 4000

interface StallCallbacks {
  /** Runs once for each stall. */
  onStall(msWithoutProgress: number): void
  /** Runs every second as long as the video should be making progress. */
  onCheck(): void
}

/**
 * Detects a stall: a video that should be playing makes no progress. Call the returned functions for the player's
 * events.
 */
export function createStallDetection({ onStall, onCheck }: StallCallbacks) {
  let isPlaying = false
  let isPageVisible = true
  /** The warning about mobile data is open, or the user has declined to use mobile data. */
  let isPausedByApp = false
  /** Set while the player waits for data. */
  let bufferingSince: number | undefined
  let lastProgressAt = Date.now()
  let isStalled = false
  const isInterrupted = () => isStalled || bufferingSince !== undefined

  function checkProgress() {
    // Waiting for data has to end as well, even if the video is paused.
    const shouldProgress = isPlaying || bufferingSince !== undefined
    if (!isPageVisible || isPausedByApp || !shouldProgress) return
    const msWithoutProgress = Date.now() - lastProgressAt
    if (!isStalled && msWithoutProgress >= STALL_TIMEOUT_MS) {
      isStalled = true
      onStall(msWithoutProgress)
    }
    onCheck()
  }
  const timer = setInterval(checkProgress, CHECK_INTERVAL_MS)

  function onProgress() {
    lastProgressAt = Date.now()
    bufferingSince = undefined
    isStalled = false
  }

  return {
    /** Whether the player is waiting for data or has stalled. */
    isInterrupted,
    isPausedByApp: () => isPausedByApp,
    /** When the player began to wait for data. `undefined` if it isn't waiting. */
    getBufferingSince: () => bufferingSince,
    getInterruptedAt: () => bufferingSince ?? lastProgressAt,
    /** The player gets a new source, which starts at once. */
    onNewSource() {
      isPlaying = true
      onProgress()
    },
    /** The position has changed. */
    onProgress,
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
      onProgress()
    },
    onPageHide() {
      isPageVisible = false
    },
    stop: () => clearInterval(timer),
  }
}
