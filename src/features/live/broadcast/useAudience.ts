import { ref, watch } from 'vue'
import { BROADCAST, type BroadcastInfo } from '@/apis/records/live'
import { getViewCount } from '@/apis/study'
import { useTicker } from '@/habits'
import { onUnload } from '@/navigation'

const COUNT_EVERY_MS = 60_000

/** How many are watching. A viewer who is `counted` is added once, and taken off again only if that went through. */
export function useAudience(id: string, info: () => BroadcastInfo | undefined, counted: boolean) {
  const watching = ref(0)
  const every = useTicker()
  const isLive = () => info()?.liveBroadcasting?.status === BROADCAST.LIVE
  let added: Promise<boolean> | undefined

  async function report(type: 'add' | 'subtract' | 'query'): Promise<boolean> {
    try {
      const answer = await getViewCount({ type, id }, { ignoreToast: true })
      watching.value = answer?.onLineCount ?? watching.value
      return true
    } catch {
      return false
    }
  }

  watch(info, (now) => {
    watching.value = now?.onLineCount ?? 0
    if (counted && now?.status && isLive()) added ??= report('add')
  })
  watch(isLive, (live, _, onCleanup) => {
    if (live) onCleanup(every(COUNT_EVERY_MS, () => report('query')))
  })
  onUnload(async () => {
    if (isLive() && (await added)) await report('subtract')
  })

  return watching
}
