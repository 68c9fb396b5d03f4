import { shallowRef, type ShallowRef } from 'vue'
import type { AssistantCard } from '@/apis/records/payment'
import { pushQRCode } from '@/apis/payment'
import { useCover, useLater } from '@/habits'
import { onReady, usePage } from '@/navigation'
import { forgetOrder, takeMark } from '@/services/purchase'

export interface Greeting {
  readonly card: Readonly<ShallowRef<AssistantCard | undefined>>
  close(): void
}

/** The server may hear of the money a moment later than the app. */
const RELOAD_MS = 1500

/**
 * A purchase of content loads its page afresh, which then greets the buyer, once; no other page does:
 *
 *     const greeting = useGreeting(() => record.reload())
 *     <GreetingCard :greeting="greeting" />
 */
export function useGreeting(reload: () => unknown): Greeting {
  const card = shallowRef<AssistantCard>()
  const page = usePage()
  const cover = useCover()
  const later = useLater()
  onReady(async () => {
    if (!takeMark('pay', page)) return
    forgetOrder('contentOrderNo')
    later(RELOAD_MS, reload)
    const uncover = cover('加载中...')
    const found = await pushQRCode().catch(() => null)
    uncover()
    if (found?.success) card.value = found
  })
  return {
    card,
    close() {
      card.value = undefined
    },
  }
}
