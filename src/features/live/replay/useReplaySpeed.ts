import { showActionSheet, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import type { Replay } from './state'

const SPEEDS = [0.5, 0.8, 1, 1.25, 1.5, 2]
const SPEED_KEY = 'video_playback_rate'

/** The speed of a replay. The app remembers the user's choice for all later replays. */
export function useReplaySpeed(replay: Replay) {
  /** Sets the speed to 1 if `speed` isn't one of `SPEEDS`, for example because the user has never chosen one. */
  function setSpeed(speed: unknown) {
    const { state } = replay
    state.currentSpeed = SPEEDS.find((knownSpeed) => knownSpeed === speed) ?? 1
    replay.recorder?.rateChanged(state.currentSpeed)
    replay.getPlayer()?.setRate(state.currentSpeed)
  }

  return {
    restoreSpeed: () => setSpeed(storage.get(SPEED_KEY)),

    /** Lets the user choose a speed. */
    async changeSpeed() {
      const index = await showActionSheet(SPEEDS.map((speed) => `${speed}x`))
      const speed = SPEEDS[index]
      if (!speed) return // The user has closed the menu.
      setSpeed(speed)
      storage.set(SPEED_KEY, speed)
      toast(`倍速已切换至 ${speed}x`, 1000)
    },
  }
}
