import { getNetworkType } from '@/platform/network'
import type { Replay } from './state'

/** Pauses a replay that plays without Wi-Fi, and asks the user whether it may use mobile data. */
export function createMobileDataWarning(replay: Replay) {
  const { state, getPlayer } = replay
  let hasUserAgreed = false

  return {
    async check() {
      if (hasUserAgreed) return
      const type = await getNetworkType().catch(() => 'wifi')
      // The user may have agreed while the network type was being read.
      if (type === 'wifi' || hasUserAgreed || state.androidRecovery || state.unloaded) return
      if (!state.networkModal) replay.recorder?.appPlaybackIntent('shown')
      state.networkModal = true
      getPlayer()?.pause()
    },
    /** The user agrees. The warning doesn't appear again. */
    accept() {
      hasUserAgreed = true
      state.networkModal = false
      replay.recorder?.appPlaybackIntent('confirmed')
      if (state.androidRecovery) state.androidRecovery.resume = true
      else getPlayer()?.play()
    },
    /** The user declines. The warning appears again as soon as the video plays. */
    decline() {
      state.networkModal = false
      replay.recorder?.appPlaybackIntent('cancelled')
      if (state.androidRecovery) state.androidRecovery.resume = false
      state.playRequested = false
      getPlayer()?.pause()
    },
  }
}
