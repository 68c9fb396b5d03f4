import { getNetworkType } from '@/platform/network'
import type { Replay } from './state'

/** Pauses a replay that plays without Wi-Fi, and asks the user whether it may use mobile data. */
export function createMobileDataWarning(replay: Replay) {
  const { state, getPlayer } = replay
  let hasUserAgreed = false

  return {
    /** Call this whenever the video makes progress. */
    async showIfNeeded() {
      if (hasUserAgreed) return
      // If the phone can't tell its network type, the video continues.
      const networkType = await getNetworkType().catch(() => 'wifi')
      // The user may have agreed while the network type was being read.
      if (networkType === 'wifi' || hasUserAgreed) return
      // A new player still has to show that it works. The warning appears after the recovery.
      if (state.androidRecovery || state.isPageClosed) return
      if (!state.networkModal) replay.recorder?.appPlaybackIntent('shown')
      state.networkModal = true
      getPlayer()?.pause()
    },
    /** Call this when the user agrees. The warning doesn't appear again. */
    accept() {
      hasUserAgreed = true
      state.networkModal = false
      replay.recorder?.appPlaybackIntent('confirmed')
      // During a recovery, the new player starts when it takes over.
      if (state.androidRecovery) state.androidRecovery.resume = true
      else getPlayer()?.play()
    },
    /** Call this when the user declines. The warning appears again as soon as the video plays. */
    decline() {
      state.networkModal = false
      replay.recorder?.appPlaybackIntent('cancelled')
      if (state.androidRecovery) state.androidRecovery.resume = false
      state.isPlayRequested = false
      getPlayer()?.pause()
    },
  }
}
