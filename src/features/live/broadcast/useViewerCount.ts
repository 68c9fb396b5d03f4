import { ref, watch } from 'vue'
import { BROADCAST, type BroadcastInfo } from '@/apis/records/live'
import { getViewCount } from '@/apis/study'
import { usePageInterval } from '@/composables'
import { onUnload } from '@/navigation'

const REFRESH_INTERVAL_MS = 60_000

/**
 * How many users are watching a broadcast now. With `countsUser`, the server counts this user as well until the page
 * closes.
 */
export function useViewerCount(id: string, getInfo: () => BroadcastInfo | undefined, countsUser: boolean) {
  const viewerCount = ref(0)
  const startInterval = usePageInterval()
  const isLive = () => getInfo()?.liveBroadcasting?.status === BROADCAST.LIVE
  /** Resolves with false if the server didn't count this user. */
  let addition: Promise<boolean> | undefined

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
    if (countsUser && isWatching) addition ??= sendRequest('add')
  })
  watch(isLive, (isLiveNow, _, onCleanup) => {
    if (!isLiveNow) return
    const stopInterval = startInterval(REFRESH_INTERVAL_MS, () => sendRequest('query'))
    onCleanup(stopInterval)
  })
  onUnload(async () => {
    if (!isLive()) return
    const wasAdded = await addition
    if (wasAdded) await sendRequest('subtract')
  })

  return viewerCount
}
