import { watch } from 'vue'
import { isResponseLost } from '@/apis/http'
import { BROADCAST_STATUS, type Broadcast, type BroadcastInfo } from '@/apis/records/live'
import { useCountdown, usePageTimeout, type RequestState } from '@/composables'
import { usePage } from '@/navigation'

interface LoadedBroadcast extends BroadcastInfo {
  broadcast: Broadcast
  /** Missing if the broadcast has started already. */
  startsAt?: number
}

/** The stream only becomes available this long after the start. */
const START_DELAY_MS = 1000
/** The delay before a retry after a lost response. It doubles with each further lost response, so that the server can recover. */
const MIN_RETRY_DELAY_MS = 3000
const MAX_RETRY_DELAY_MS = 60_000
/** How often the broadcast is reloaded while its start is late, or while its stream is missing. */
const RELOAD_INTERVAL_MS = 60_000
/** A broadcast that hasn't started after this time won't start any more. */
const MAX_START_DELAY_MS = 12 * 3600_000

/** Counts down to the start of a broadcast, and reloads the broadcast until its stream is available. Returns the countdown. */
export function useReloadUntilLive(request: RequestState<LoadedBroadcast>) {
  const { view } = usePage()
  const runLater = usePageTimeout()
  const isLiveWithoutStream = () => {
    const info = request.data.value
    // `info.status` says whether the stream can be played, and `info.broadcast.status` whether the broadcast has started.
    return info?.broadcast.status === BROADCAST_STATUS.LIVE && !info.status
  }

  /**
   * Only the first countdown reloads. If the broadcast is late, the response starts a countdown that ends at once, and all
   * phones would send a request every second.
   */
  let hasReloadedAtStart = false
  const countdown = useCountdown(
    () => request.data.value?.startsAt,
    () => {
      if (!hasReloadedAtStart) runLater(START_DELAY_MS, request.reload)
      hasReloadedAtStart = true
    },
  )

  let isReloadScheduled = false
  /** Reloads after 50 to 150 % of `averageMs`. The delay is random, so that not all phones send their requests at once. */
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
    // 0 if there is no start to wait for: the broadcast has already started, or its stream is available.
    const msSinceStart = info?.startsAt && !info.status ? Date.now() - info.startsAt : 0
    const isPostponed = msSinceStart < 0
    if (isPostponed) hasReloadedAtStart = false
    const isLate = msSinceStart > 0 && msSinceStart < MAX_START_DELAY_MS
    if (!isReloadScheduled && (isLiveWithoutStream() || isLate)) scheduleReload(RELOAD_INTERVAL_MS)
  })
  watch(request.error, (error) => {
    const isWaitingForStream = countdown.isOver.value || isLiveWithoutStream()
    if (isReloadScheduled || !isWaitingForStream || !isResponseLost(error)) return
    scheduleReload(retryDelay)
    retryDelay = Math.min(2 * retryDelay, MAX_RETRY_DELAY_MS)
  })

  return countdown
}
