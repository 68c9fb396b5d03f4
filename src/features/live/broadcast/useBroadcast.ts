import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getLiveInfo } from '@/apis/live'
import { BROADCAST_STATUS, type Broadcast } from '@/apis/records/live'
import { useRequest } from '@/composables'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { phonePrompt } from '@/store/gate'
import { pause as pauseAudioPlayer } from '@/store/player'
import { parseTime } from '@/utils/dates'
import type { BroadcastKind } from './kinds'
import { useReloadUntilLive } from './useReloadUntilLive'
import { useViewerCount } from './useViewerCount'

/** The server's code for a user without a phone number. */
const PHONE_REQUIRED = 201

/** Loads the broadcast that the page's query names, and reloads it until its stream is available. */
export function useBroadcast({ isPreview = false, alwaysReloads, pausesAudioPlayer }: BroadcastKind) {
  const page = usePage()
  const { id = '', promoteId } = page.query
  setPromoteId(promoteId)

  const request = useRequest(async () => {
    const info = requireData(await getLiveInfo({ id, debugStatus: isPreview }))
    const broadcast = requireData(info.liveBroadcasting)
    return { ...info, broadcast, startsAt: getStartsAt(broadcast, info.systemTime) }
  })
  const countdown = useReloadUntilLive(request)

  onShow(() => {
    if (pausesAudioPlayer) pauseAudioPlayer()
  })
  onReturn(() => {
    const hasStream = request.data.value?.status
    if (alwaysReloads || !hasStream) void request.reload()
  })
  watch(request.error, (error) => {
    const needsPhone = error?.code === PHONE_REQUIRED && !isPreview
    if (needsPhone && topPage.value === page) Object.assign(phonePrompt, { isShown: true, isMandatory: true })
  })

  const currentViewerCount = useViewerCount(id, () => request.data.value, { countsUser: !isPreview })
  const viewerCount = computed(() => {
    const { status, viewCount = 0 } = request.data.value?.broadcast ?? {}
    return status === BROADCAST_STATUS.ENDED ? viewCount : currentViewerCount.value
  })

  return { id, request, countdown, viewerCount }
}

/**
 * Returns when the broadcast starts, or `undefined` if it has started already. The timestamp is in the time of the phone's
 * clock, which may be wrong by hours.
 */
function getStartsAt({ status, airtime }: Broadcast, serverTime: number | undefined): number | undefined {
  if (status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.ENDED) return undefined
  // Without the server's time, the difference is NaN. The phone's clock then counts as correct.
  const clockDifference = Date.now() - parseTime(serverTime).getTime() || 0
  return parseTime(airtime).getTime() + clockDifference
}
