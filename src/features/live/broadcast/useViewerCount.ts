import { ref, watch } from 'vue'
import { getViewCount } from '@/apis/live'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { usePageInterval } from '@/composables'
import { onUnload } from '@/navigation'
import type { LoadedBroadcast } from './useStartCountdown'

const REFRESH_INTERVAL_MS = 60_000

/**
 * Returns how many users are watching a broadcast now. With `includesUser`, the server also counts this user until the
 * page closes.
 */
export function useViewerCount(
  id: string,
  getInfo: () => LoadedBroadcast | undefined,
  { includesUser }: { includesUser: boolean },
) {
  const viewerCount = ref(0)
  const startInterval = usePageInterval()
  const isLive = () => getInfo()?.broadcast.status === BROADCAST_STATUS.LIVE
  /** The request that adds this user to the count. Resolves with false if it has failed. */
  let joinRequest: Promise<boolean> | undefined

  /** Adds this user, removes them, or only asks for the count. Returns false if the request has failed. */
  async function updateCount(type: 'add' | 'subtract' | 'query'): Promise<boolean> {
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
    const isWatching = info?.hasStream && isLive()
    if (includesUser && isWatching) joinRequest ??= updateCount('add')
  })
  watch(isLive, (isLiveNow, _, onCleanup) => {
    if (!isLiveNow) return
    const stopInterval = startInterval(REFRESH_INTERVAL_MS, () => updateCount('query'))
    onCleanup(stopInterval)
  })
  onUnload(async () => {
    if (!isLive()) return
    const isCounted = await joinRequest
    if (isCounted) await updateCount('subtract')
  })

  return viewerCount
}
