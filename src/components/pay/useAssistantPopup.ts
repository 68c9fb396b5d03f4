import { shallowRef, type ShallowRef } from 'vue'
import type { AssistantCard } from '@/apis/records/payment'
import { pushQRCode } from '@/apis/payment'
import { useLoadingOverlay, usePageTimeout } from '@/composables'
import { onReady, usePage } from '@/navigation'
import { orderToShow } from '@/services/handovers/payment'
import { takePaidFlag } from '@/services/purchase'

export interface AssistantPopupState {
  /** The assistant whom the popup shows, or nothing while it is closed. */
  readonly card: Readonly<ShallowRef<AssistantCard | undefined>>
  close(): void
}

/** The server may learn of the payment a moment later than the app. */
const RELOAD_DELAY_MS = 1500

/**
 * After the purchase of a course or column its page opens anew. It then shows once, in an `AssistantPopup`, which
 * teaching assistant the buyer can contact. `reload` runs a moment later, when the server knows of the payment.
 *
 *     const assistantPopup = useAssistantPopup(() => request.reload())
 *     <AssistantPopup :popup="assistantPopup" />
 */
export function useAssistantPopup(reload: () => unknown): AssistantPopupState {
  const card = shallowRef<AssistantCard>()
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const setPageTimeout = usePageTimeout()

  onReady(async () => {
    const wasJustBought = takePaidFlag('content', page)
    if (!wasJustBought) return
    // This popup takes the place of the result page, for which the order number was stored.
    orderToShow.remove('contentOrderNo')
    setPageTimeout(RELOAD_DELAY_MS, reload)
    const closeOverlay = showOverlay('加载中...')
    const assistantCard = await pushQRCode().catch(() => null)
    closeOverlay()
    if (assistantCard?.success) card.value = assistantCard
  })

  return {
    card,
    close() {
      card.value = undefined
    },
  }
}
