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
/** A broadcast that is even later won't start any more. */
const MAX_LATENESS_MS = 12 * 3600_000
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
  const { view } = usePage()
  const runLater = usePageTimeout()

  /**
   * Prevents an endless loop: if the broadcast is late, the response contains the same start again. Its countdown is
   * over at once, and would cause the next request.
   */
  let hasReloadedAtStart = false
  const countdown = useCountdown(
    () => request.data.value?.startsAt,
    () => {
      if (!hasReloadedAtStart) runLater(STREAM_DELAY_MS, request.reload)
      hasReloadedAtStart = true
    },
  )

  let isReloadScheduled = false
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

  let retryDelay = MIN_RETRY_DELAY_MS
  watch(request.data, (info) => {
    retryDelay = MIN_RETRY_DELAY_MS
    if (!info || info.hasStream) return
    const now = Date.now()
    const { startsAt } = info
    const isUpcoming = startsAt !== undefined && startsAt > now
    const isLate = startsAt !== undefined && startsAt <= now && now < startsAt + MAX_LATENESS_MS
    // The broadcast may have been postponed. Then it has to be reloaded at its new start, too.
    if (isUpcoming) hasReloadedAtStart = false
    const needsReload = isLate || isLiveWithoutStream(info)
    if (needsReload && !isReloadScheduled) scheduleReload(RELOAD_INTERVAL_MS)
  })
  watch(request.error, (error) => {
    const isWaitingForStream = countdown.isOver.value || isLiveWithoutStream(request.data.value)
    // If the server has responded with an error, it would do so again.
    if (!isWaitingForStream || !isResponseLost(error) || isReloadScheduled) return
    scheduleReload(retryDelay)
    retryDelay = Math.min(2 * retryDelay, MAX_RETRY_DELAY_MS)
  })

  return countdown
}

const isLiveWithoutStream = (info?: LoadedBroadcast) =>
  info !== undefined && info.broadcast.status === BROADCAST_STATUS.LIVE && !info.hasStream
