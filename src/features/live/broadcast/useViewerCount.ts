import { ref, watch } from 'vue'
import { getViewCount } from '@/apis/live'
import { BROADCAST_STATUS, type BroadcastInfo } from '@/apis/records/live'
import { usePageInterval } from '@/composables'
import { onUnload } from '@/navigation'

const REFRESH_INTERVAL_MS = 60_000

/**
 * How many users are watching a broadcast now. With `countsUser`, the server counts this user as well until the page
 * closes.
 */
export function useViewerCount(
  id: string,
  getInfo: () => BroadcastInfo | undefined,
  { countsUser }: { countsUser: boolean },
) {
  const viewerCount = ref(0)
  const startInterval = usePageInterval()
  const isLive = () => getInfo()?.liveBroadcasting?.status === BROADCAST_STATUS.LIVE
  /** Set once the server was told that this user is watching. Resolves with false if that request has failed. */
  let arrivalRequest: Promise<boolean> | undefined

  /** Updates the count. Returns false if the request has failed. */
  async function sendRequest(type: 'add' | 'subtract' | 'query'): Promise<boolean> {
    try {
      const response = await getViewCount({ type, id }, { ignoreToast: true })
      viewerCount.value = response?.onLineCount ?? viewerCount.value
      return true
    } catch {
      return false
    }
  }

  watch(getInfo, (info) => {
    viewerCount.value = info?.onLineCount ?? 0
    const isWatching = info?.status && isLive()
    if (countsUser && isWatching) arrivalRequest ??= sendRequest('add')
  })
  watch(isLive, (isLiveNow, _, onCleanup) => {
    if (!isLiveNow) return
    const stopInterval = startInterval(REFRESH_INTERVAL_MS, () => sendRequest('query'))
    onCleanup(stopInterval)
  })
  onUnload(async () => {
    if (!isLive()) return
    const isCounted = await arrivalRequest
    if (isCounted) await sendRequest('subtract')
  })

  return viewerCount
}
