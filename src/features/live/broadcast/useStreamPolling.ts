import { watch } from 'vue'
import { isResponseLost } from '@/apis/http'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { usePageTimeout, type RequestState } from '@/composables'
import { usePage } from '@/navigation'
import type { LoadedBroadcast } from './loadedBroadcast'

/** The average time between two requests for a broadcast whose stream is overdue. */
const RELOAD_INTERVAL_MS = 60_000

/** If a broadcast is later than this, it will hardly start anymore, so the polling ends. */
const MAX_LATENESS_MS = 12 * 3_600_000

/**
 * The average delay before a retry after a lost response. It doubles with each further lost response, so that an
 * overloaded server can recover.
 */
const MIN_RETRY_DELAY_MS = 3000
const MAX_RETRY_DELAY_MS = 60_000

/** Reloads a broadcast about once a minute while its stream is overdue. */
export function useStreamPolling(request: RequestState<LoadedBroadcast>) {
  const { view } = usePage()
  const runLater = usePageTimeout()
  let isReloadScheduled = false
  let retryDelayMs = MIN_RETRY_DELAY_MS

  /**
   * Reloads after 50 to 150 % of `averageMs`. The delay is random, so that not all phones send their requests at the
   * same time.
   */
  function scheduleReload(averageMs: number) {
    isReloadScheduled = true
    runLater(averageMs * (0.5 + Math.random()), () => {
      isReloadScheduled = false
      // A hidden page reloads when the user returns to it.
      if (view.isVisible) void request.reload()
    })
  }

  watch(request.data, (loadedBroadcast) => {
    retryDelayMs = MIN_RETRY_DELAY_MS
    if (isStreamOverdue(loadedBroadcast) && !isReloadScheduled) scheduleReload(RELOAD_INTERVAL_MS)
  })
  watch(request.error, (error) => {
    // If the server has rejected the request, it would reject it again.
    const canRetry = isResponseLost(error) && isStreamOverdue(request.data.value)
    if (!canRetry || isReloadScheduled) return
    scheduleReload(retryDelayMs)
    retryDelayMs = Math.min(2 * retryDelayMs, MAX_RETRY_DELAY_MS)
  })
}

/** Whether the stream should be available by now, but isn't: the broadcast is late, or live without a stream. */
function isStreamOverdue(loadedBroadcast?: LoadedBroadcast): boolean {
  if (!loadedBroadcast || loadedBroadcast.hasStream) return false
  const { broadcast, startsAt } = loadedBroadcast
  if (broadcast.status === BROADCAST_STATUS.LIVE) return true
  if (startsAt === undefined) return false
  const latenessMs = Date.now() - startsAt
  return latenessMs >= 0 && latenessMs < MAX_LATENESS_MS
}
