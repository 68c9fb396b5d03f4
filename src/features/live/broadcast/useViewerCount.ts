import { ref, watch } from 'vue'
import { getViewCount } from '@/apis/live'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { usePageInterval } from '@/composables'
import { onUnload } from '@/navigation'
import type { LoadedBroadcast } from './loadedBroadcast'

const REFRESH_INTERVAL_MS = 60_000

/**
 * Returns how many users are watching a broadcast now. With `includesUser`, the server also counts this user until the
 * page closes.
 */
export function useViewerCount(
  id: string,
  getBroadcast: () => LoadedBroadcast | undefined,
  { includesUser }: { includesUser: boolean },
) {
  const viewerCount = ref(0)
  const startInterval = usePageInterval()
  const isLive = () => getBroadcast()?.broadcast.status === BROADCAST_STATUS.LIVE
  /**
   * The request that adds this user to the count. Resolves with false if it has failed. It isn't repeated then, because
   * the server may have counted the user although its response was lost.
   */
  let joinRequest: Promise<boolean> | undefined

  /**
   * Adds this user to the server's count, removes them from it, or only asks for it. Returns false if the request has
   * failed.
   */
  async function updateCount(type: 'add' | 'subtract' | 'query'): Promise<boolean> {
    try {
      const response = await getViewCount({ type, id }, { ignoreToast: true })
      const newCount = response?.onLineCount
      if (typeof newCount === 'number') viewerCount.value = newCount
      return true
    } catch {
      return false
    }
  }

  watch(getBroadcast, (loadedBroadcast) => {
    viewerCount.value = loadedBroadcast?.onLineCount ?? 0
    const isWatching = loadedBroadcast?.hasStream && isLive()
    if (includesUser && isWatching) joinRequest ??= updateCount('add')
  })
  watch(isLive, (isLiveNow, _, onCleanup) => {
    if (!isLiveNow) return
    const stopInterval = startInterval(REFRESH_INTERVAL_MS, () => updateCount('query'))
    onCleanup(stopInterval)
  })
  onUnload(async () => {
    if (!isLive()) return // After the end, nobody sees this count anymore.
    const isCounted = await joinRequest
    if (isCounted) await updateCount('subtract')
  })

  return viewerCount
}
