import { computed, watch } from 'vue'
import { isResponseLost, requireData } from '@/apis/http'
import { BROADCAST, type Broadcast } from '@/apis/records/live'
import { getLiveInfo } from '@/apis/study'
import { useCountdown, usePageTimeout, useRequest } from '@/composables'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { phonePrompt } from '@/store/gate'
import { pause as pauseAudioPlayer } from '@/store/player'
import { parseTime } from '@/utils/dates'
import type { BroadcastKind } from './kinds'
import { useViewerCount } from './useViewerCount'

/** The server's code for a user without a phone number. */
const PHONE_REQUIRED = 201
/** How long the stream needs to be available after the start. */
const START_DELAY_MS = 1000
/** After a request without a response. Doubles with each further one, so that the server can recover. */
const MIN_RETRY_DELAY_MS = 3000
const MAX_RETRY_DELAY_MS = 60_000
/** A broadcast that hasn't started after this time won't start any more. */
const MAX_START_DELAY_MS = 12 * 3600_000

/** Loads the broadcast that the page's query names, and reloads it until its stream is available. */
export function useBroadcast({ isPreview = false, alwaysReloads, pausesAudioPlayer }: BroadcastKind) {
  const page = usePage()
  const { id = '', promoteId } = page.query
  const runLater = usePageTimeout()
  setPromoteId(promoteId)

  const request = useRequest(async () => {
    const info = requireData(await getLiveInfo({ id, debugStatus: isPreview }))
    const broadcast = requireData(info.liveBroadcasting)
    return { ...info, broadcast, startsAt: getStartsAt(broadcast, info.systemTime) }
  })
  const getInfo = () => request.data.value
  const isLiveWithoutStream = () => getInfo()?.broadcast.status === BROADCAST.LIVE && !getInfo()!.status

  onShow(() => {
    if (pausesAudioPlayer) pauseAudioPlayer()
  })
  onReturn(() => {
    const hasStream = getInfo()?.status
    if (alwaysReloads || !hasStream) void request.reload()
  })
  watch(request.error, (error) => {
    const needsPhone = error?.code === PHONE_REQUIRED && !isPreview
    if (needsPhone && topPage.value === page) Object.assign(phonePrompt, { isShown: true, isMandatory: true })
  })

  /**
   * Only the first countdown reloads. If the broadcast is late, the response starts a countdown that ends at once, and all
   * phones would send a request every second.
   */
  let hasReloadedAtStart = false
  const countdown = useCountdown(
    () => getInfo()?.startsAt,
    () => {
      if (!hasReloadedAtStart) runLater(START_DELAY_MS, request.reload)
      hasReloadedAtStart = true
    },
  )

  let retryDelay = MIN_RETRY_DELAY_MS
  let isReloadScheduled = false
  /**
   * The delay is random, from half of `averageMs` to half as much again, so that not all phones send their requests at
   * once.
   */
  function scheduleReload(averageMs: number) {
    isReloadScheduled = true
    runLater(averageMs * (0.5 + Math.random()), () => {
      isReloadScheduled = false
      // On a hidden page this isn't needed: `onReturn` reloads.
      if (page.view.isVisible) void request.reload()
    })
  }
  watch(request.data, (info) => {
    retryDelay = MIN_RETRY_DELAY_MS
    const startDelay = info?.startsAt && !info.status ? Date.now() - info.startsAt : 0
    if (startDelay < 0) hasReloadedAtStart = false // The start may have been postponed.
    const isLate = startDelay > 0 && startDelay < MAX_START_DELAY_MS
    if (!isReloadScheduled && (isLiveWithoutStream() || isLate)) scheduleReload(MAX_RETRY_DELAY_MS)
  })
  watch(request.error, (error) => {
    const isWaitingForStream = countdown.isOver.value || isLiveWithoutStream()
    if (isReloadScheduled || !isWaitingForStream || !isResponseLost(error)) return
    scheduleReload(retryDelay)
    retryDelay = Math.min(2 * retryDelay, MAX_RETRY_DELAY_MS)
  })

  const currentViewerCount = useViewerCount(id, getInfo, !isPreview)
  const viewerCount = computed(() => {
    const { status, viewCount = 0 } = getInfo()?.broadcast ?? {}
    return status === BROADCAST.ENDED ? viewCount : currentViewerCount.value
  })

  return { id, request, countdown, viewerCount }
}

/** Returns when the broadcast starts, in the time of the phone's clock, which may be wrong by hours. */
function getStartsAt({ status, airtime }: Broadcast, serverTime: number | undefined): number | undefined {
  if (status === BROADCAST.LIVE || status === BROADCAST.ENDED) return undefined
  const clockDifference = Date.now() - parseTime(serverTime).getTime() || 0
  return parseTime(airtime).getTime() + clockDifference
}
