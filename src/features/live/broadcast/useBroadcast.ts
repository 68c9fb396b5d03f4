import { computed, watch } from 'vue'
import { requireData, RESPONSE_CODE } from '@/apis/http'
import { getLiveInfo } from '@/apis/live'
import { BROADCAST_STATUS, type Broadcast } from '@/apis/records/live'
import { useRequest } from '@/composables'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { showMandatoryPhonePrompt } from '@/store/gate'
import { pause as pauseAudioPlayer } from '@/store/player'
import { parseTime } from '@/utils/dates'
import type { BroadcastKind } from './kinds'
import { useStartCountdown, type LoadedBroadcast } from './useStartCountdown'
import { useViewerCount } from './useViewerCount'

/**
 * Loads the broadcast whose id is in the page's query, and reloads it until its stream is available. Also counts the
 * viewers, and asks for a phone number if the server requires one.
 */
export function useBroadcast({ isPreview = false, alwaysReloads, pausesAudioPlayer }: BroadcastKind) {
  const page = usePage()
  const { id = '', promoteId } = page.query
  setPromoteId(promoteId)

  const request = useRequest(async (): Promise<LoadedBroadcast> => {
    const info = requireData(await getLiveInfo({ id, debugStatus: isPreview }))
    const broadcast = requireData(info.liveBroadcasting)
    // `info.status` says whether the stream can be played, and `broadcast.status` whether the broadcast has started.
    const hasStream = Boolean(info.status)
    return { ...info, broadcast, hasStream, startsAt: getLocalStartTime(broadcast, info.systemTime) }
  })
  const countdown = useStartCountdown(request)

  onShow(() => {
    if (pausesAudioPlayer) pauseAudioPlayer()
  })
  onReturn(() => {
    // While the stream is available, most pages have nothing to reload.
    if (alwaysReloads || !request.data.value?.hasStream) void request.reload()
  })
  watch(request.error, (error) => {
    const needsPhone = error?.code === RESPONSE_CODE.NO_PHONE && !isPreview
    // The user may have opened another page meanwhile, which the prompt would cover.
    if (needsPhone && topPage.value === page) showMandatoryPhonePrompt()
  })

  const currentViewerCount = useViewerCount(id, () => request.data.value, { includesUser: !isPreview })
  /** How many users are watching now. After the end, how many have watched in total. */
  const viewerCount = computed(() => {
    const { status, viewCount = 0 } = request.data.value?.broadcast ?? {}
    return status === BROADCAST_STATUS.ENDED ? viewCount : currentViewerCount.value
  })

  return { id, request, countdown, viewerCount }
}

/**
 * Converts the start of the broadcast to the time of the phone's clock, so that the countdown is right even if the
 * clock is wrong. Returns `undefined` if the broadcast has already started.
 */
function getLocalStartTime({ status, airtime }: Broadcast, serverTime: number | undefined): number | undefined {
  const hasStarted = status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.ENDED
  if (hasStarted) return undefined
  const clockDifference = serverTime ? Date.now() - parseTime(serverTime).getTime() : 0
  return parseTime(airtime).getTime() + clockDifference
}
