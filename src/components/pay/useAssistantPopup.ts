import { shallowRef, type ShallowRef } from 'vue'
import type { AssistantContact } from '@/apis/records/payment'
import { fetchAssistantCard } from '@/apis/payment'
import { useLoadingOverlay, usePageTimeout } from '@/composables'
import { onReady, usePage } from '@/navigation'
import { orderToShow } from '@/services/handovers/payment'
import { takePaidFlag } from '@/services/purchase'

export interface AssistantPopupState {
  /** The assistant whom the popup shows. Undefined while the popup is closed. */
  readonly card: Readonly<ShallowRef<AssistantContact | undefined>>
  close(): void
}

/** The server may hear of the payment a little later than the app. */
const RELOAD_DELAY_MS = 1500

/**
 * Shows an `AssistantPopup` on the page of a course or column that the user has just bought, with the teaching
 * assistant whom the buyer can contact. After the purchase, the app opens this page again, and the popup appears once.
 * `reload` runs a moment later, when the server knows of the payment.
 *
 *     const assistantPopup = useAssistantPopup(() => request.reload())
 *     <AssistantPopup :popup="assistantPopup" />
 */
export function useAssistantPopup(reload: () => unknown): AssistantPopupState {
  const card = shallowRef<AssistantContact>()
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()

  onReady(async () => {
    // The page on which the user paid has set the flag. Taking it also removes it, so that the popup opens only once.
    const wasJustBought = takePaidFlag('content', page)
    if (!wasJustBought) return
    // That page has also stored the order number for the result page. This popup replaces the result page, so nobody
    // needs the number any more.
    orderToShow.remove('contentOrderNo')
    runLater(RELOAD_DELAY_MS, reload)
    const closeOverlay = showOverlay('加载中...')
    // If there is no assistant, or the request fails, no popup opens. The purchase itself has succeeded.
    const response = await fetchAssistantCard().catch(() => null)
    closeOverlay()
    if (response?.success) card.value = response
  })

  return {
    card,
    close() {
      card.value = undefined
    },
  }
}
