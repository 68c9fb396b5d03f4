import { watch } from 'vue'
import { useCountdown, usePageTimeout, type RequestState } from '@/composables'
import type { LoadedBroadcast } from './loadedBroadcast'

/** The stream only becomes available this long after the start. */
const STREAM_DELAY_MS = 1000

/** Returns the countdown to the start of a broadcast, and reloads the broadcast when the countdown is over. */
export function useStartCountdown(request: RequestState<LoadedBroadcast>) {
  const runLater = usePageTimeout()
  /**
   * If the broadcast is late, the countdown for the reloaded data is over immediately. That must not cause another
   * reload. `useStreamPolling` takes over then.
   */
  let hasReloadedAtStart = false
  watch(request.data, (loadedBroadcast) => {
    const isUpcoming = loadedBroadcast?.startsAt !== undefined && loadedBroadcast.startsAt > Date.now()
    // The broadcast may have been postponed. Then it has to be reloaded at its new start, too.
    if (isUpcoming) hasReloadedAtStart = false
  })

  return useCountdown(
    () => request.data.value?.startsAt,
    () => {
      if (hasReloadedAtStart) return
      hasReloadedAtStart = true
      runLater(STREAM_DELAY_MS, request.reload)
    },
  )
}
