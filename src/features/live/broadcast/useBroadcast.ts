import { computed, watch } from 'vue'
import { RESPONSE_CODE } from '@/apis/http'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { useHasUserLeft, useRequest } from '@/composables'
import { onReturn, onShow, usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { showMandatoryPhonePrompt } from '@/store/gate'
import { pause as pauseAudioPlayer } from '@/store/player'
import type { BroadcastKind } from './kinds'
import { loadBroadcast } from './loadedBroadcast'
import { useStartCountdown } from './useStartCountdown'
import { useStreamPolling } from './useStreamPolling'
import { useViewerCount } from './useViewerCount'

/**
 * Loads the broadcast whose id is in the page's query, and reloads it until its stream is available. Also counts the
 * viewers, and asks for a phone number if the server requires one.
 */
export function useBroadcast({ isPreview = false, alwaysReloads, pausesAudioPlayer }: BroadcastKind) {
  const hasUserLeft = useHasUserLeft()
  const { id = '', promoteId } = usePage().query
  // The person who shared the link. The user follows them, and the user's orders name them.
  setPromoter(promoteId)

  const request = useRequest(() => loadBroadcast(id, isPreview))
  const countdown = useStartCountdown(request)
  useStreamPolling(request)

  onShow(() => {
    if (pausesAudioPlayer) pauseAudioPlayer()
  })
  onReturn(() => {
    const isStreamAvailable = request.data.value?.hasStream
    if (alwaysReloads || !isStreamAvailable) void request.reload()
  })
  watch(request.error, (error) => {
    const needsPhone = error?.code === RESPONSE_CODE.NO_PHONE && !isPreview
    // The user may have opened another page in the meantime, which the prompt would cover.
    if (needsPhone && !hasUserLeft()) showMandatoryPhonePrompt()
  })

  const onlineCount = useViewerCount(id, () => request.data.value, { includesUser: !isPreview })
  /** How many users are watching now. After the end, how many have watched in total. */
  const viewerCount = computed(() => {
    const { status, viewCount = 0 } = request.data.value?.broadcast ?? {}
    return status === BROADCAST_STATUS.ENDED ? viewCount : onlineCount.value
  })

  return { id, request, countdown, viewerCount }
}
