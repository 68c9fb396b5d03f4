import { watch } from 'vue'
import { isResponseLost } from '@/apis/http'
import { BROADCAST_STATUS, type Broadcast, type BroadcastInfo } from '@/apis/records/live'
import { useCountdown, usePageTimeout, type RequestState } from '@/composables'
import { usePage } from '@/navigation'

export interface LoadedBroadcast extends BroadcastInfo {
  broadcast: Broadcast
  /** Whether the stream can be played now. */
  hasStream: boolean
  /** When the broadcast starts, in the time of the phone's clock. Missing if it has already started. */
  startsAt?: number
}

/** The stream only becomes available this long after the start. */
const STREAM_DELAY_MS = 1000
/** How often the broadcast is reloaded while it is late, or while its stream is missing. */
const RELOAD_INTERVAL_MS = 60_000
const HOUR_MS = 3_600_000
/** A broadcast that is even later won't start any more. */
const MAX_LATENESS_MS = 12 * HOUR_MS
/**
 * The delay before a retry after a lost response. It doubles with each further lost response, so that the server can
 * recover.
 */
const MIN_RETRY_DELAY_MS = 3000
const MAX_RETRY_DELAY_MS = 60_000

/**
 * Returns the countdown to the start of a broadcast. From then on, reloads the broadcast until its stream is available.
 */
export function useStartCountdown(request: RequestState<LoadedBroadcast>) {
  const runLater = usePageTimeout()
  useStreamPolling(request)

  /**
   * If the broadcast is late, the reloaded data contain the same start. The countdown is then over at once, and must
   * not cause another reload.
   */
  let hasReloadedAtStart = false
  watch(request.data, (info) => {
    const isUpcoming = info?.startsAt !== undefined && info.startsAt > Date.now()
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

/** Reloads the broadcast now and then while its stream is overdue. */
function useStreamPolling(request: RequestState<LoadedBroadcast>) {
  const { view } = usePage()
  const runLater = usePageTimeout()
  let isReloadScheduled = false
  let retryDelayMs = MIN_RETRY_DELAY_MS

  /**
   * Reloads after 50 to 150 % of `averageMs`. The delay is random, so that not all phones send their requests at once.
   */
  function scheduleReload(averageMs: number) {
    isReloadScheduled = true
    runLater(averageMs * (0.5 + Math.random()), () => {
      isReloadScheduled = false
      // A hidden page reloads when the user returns to it.
      if (view.isVisible) void request.reload()
    })
  }

  watch(request.data, (info) => {
    retryDelayMs = MIN_RETRY_DELAY_MS
    if (isStreamOverdue(info) && !isReloadScheduled) scheduleReload(RELOAD_INTERVAL_MS)
  })
  watch(request.error, (error) => {
    // If the server has responded with an error, it would do so again.
    const canRetry = isResponseLost(error) && isStreamOverdue(request.data.value)
    if (!canRetry || isReloadScheduled) return
    scheduleReload(retryDelayMs)
    retryDelayMs = Math.min(2 * retryDelayMs, MAX_RETRY_DELAY_MS)
  })
}

/** Whether the stream should be available by now, but isn't: the broadcast is late, or live without a stream. */
function isStreamOverdue(info?: LoadedBroadcast): boolean {
  if (!info || info.hasStream) return false
  if (info.broadcast.status === BROADCAST_STATUS.LIVE) return true
  if (info.startsAt === undefined) return false
  const latenessMs = Date.now() - info.startsAt
  return latenessMs >= 0 && latenessMs < MAX_LATENESS_MS
}
