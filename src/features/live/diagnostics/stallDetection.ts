const CHECK_INTERVAL_MS = 1000
const STALL_TIMEOUT_MS = 4000

interface StallCallbacks {
  /** Runs once for each stall. */
  onStall(msWithoutProgress: number): void
  /** Runs every second as long as the video should be playing. */
  onCheck(): void
}

/** Detects when a video that should be playing makes no progress. The recorder keeps `playback` up to date. */
export function createStallDetection({ onStall, onCheck }: StallCallbacks) {
  const playback = {
    isPlaying: false,
    isPageVisible: true,
    /** The warning about mobile data is shown, or the user has declined. */
    isPausedByApp: false,
    /** Set while the player waits for data. */
    bufferingSince: undefined as number | undefined,
    lastProgressAt: Date.now(),
    isStalled: false,
  }

  function checkProgress() {
    const shouldProgress = playback.isPlaying || playback.bufferingSince !== undefined
    if (!playback.isPageVisible || playback.isPausedByApp || !shouldProgress) return
    const msWithoutProgress = Date.now() - playback.lastProgressAt
    if (!playback.isStalled && msWithoutProgress >= STALL_TIMEOUT_MS) {
      playback.isStalled = true
      onStall(msWithoutProgress)
    }
    onCheck()
  }
  const timer = setInterval(checkProgress, CHECK_INTERVAL_MS)

  return {
    playback,
    isInterrupted: () => playback.isStalled || playback.bufferingSince !== undefined,
    /** Call this after every progress, and when the player starts anew. */
    reset() {
      playback.lastProgressAt = Date.now()
      playback.bufferingSince = undefined
      playback.isStalled = false
    },
    stop: () => clearInterval(timer),
  }
}
