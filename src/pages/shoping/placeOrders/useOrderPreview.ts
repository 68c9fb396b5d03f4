import { computed, shallowRef } from 'vue'
import { createSilentError, getMessageToShow } from '@/apis/http'
import { useAction, useLoadingOverlay, useRequest } from '@/composables'
import type { AddressHandBack } from '@/features/shop/addresses'
import { readCheckout } from '@/features/shop/checkout'
import { onShow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { loadOrderPreview, type OrderPreview } from './loadOrderPreview'

const NO_CHECKOUT_MESSAGE = '订单信息获取失败，请刷新重试'

export type OrderPreviewState = ReturnType<typeof useOrderPreview>

/**
 * The order before it is placed, with its address and amounts. They are loaded whenever the page is shown, and when the
 * user chooses another address.
 */
export function useOrderPreview() {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  /** The address for which the amounts are loaded. Without it, the server chooses one. */
  let addressId = Number(page.query.newAddressId) || undefined
  /** How often the user has saved or deleted an address. */
  let addressChangeCount = 0
  /** Whether the user has changed an address, and the amounts for it aren't loaded yet. */
  const isOutdated = shallowRef(false)
  /** What the page showed when the order was placed. Missing until then. */
  const placedPreview = shallowRef<OrderPreview>()

  const previewRequest = useRequest(
    async () => {
      const checkout = readCheckout()
      if (!checkout) {
        toast(NO_CHECKOUT_MESSAGE)
        throw createSilentError(NO_CHECKOUT_MESSAGE) // Silent, because the user has seen the toast.
      }
      return loadOrderPreview(checkout, addressId)
    },
    { immediate: false },
  )

  /** Loads the preview. Resolves with `undefined` if that fails, or if the order has already been placed. */
  async function loadPreview() {
    if (placedPreview.value) return undefined
    const countBefore = addressChangeCount
    const preview = await previewRequest.reload()
    // If the user has changed an address in the meantime, this preview still belongs to the old one.
    const isForCurrentAddress = addressChangeCount === countBefore
    if (preview && isForCurrentAddress) {
      addressId = preview.address?.id
      isOutdated.value = false
    }
    return preview
  }
  onShow(loadPreview)

  /** Shows a loading overlay, and a message if the request fails, because the user waits for the new amounts. */
  async function reloadPreview() {
    const hideLoadingOverlay = showLoadingOverlay()
    const preview = await loadPreview().finally(hideLoadingOverlay)
    const error = previewRequest.error.value
    if (!preview && error) toast(getMessageToShow(error)) // Shows nothing if the user has already seen the message.
    return preview
  }

  const chooseAddress = useAction(async (id: number) => {
    const previousId = addressId
    addressId = id
    const preview = await reloadPreview()
    if (!preview) addressId = previousId
  })

  /** The address page calls this function after the user has saved or deleted an address there. */
  function chooseValue({ newAddressId, fromSaveAddress: isSaved }: AddressHandBack) {
    addressChangeCount++
    addressId = isSaved ? newAddressId : undefined
    isOutdated.value = true
    // Usually `onShow` loads the preview when the user returns. But if the server was slow, the user is back already.
    if (page.view.isVisible) void loadPreview()
  }

  /**
   * Keeps this preview on the page, which then loads no other. Call this when the order has been placed: the beans are
   * used and the cart rows are gone, so the server would calculate different amounts.
   */
  function keepPlacedPreview(preview: OrderPreview) {
    placedPreview.value = preview
  }

  return {
    previewRequest,
    preview: computed(() => placedPreview.value ?? previewRequest.data.value),
    isOrderPlaced: computed(() => placedPreview.value !== undefined),
    keepPlacedPreview,
    isOutdated,
    reloadPreview: useAction(reloadPreview),
    chooseAddress,
    chooseValue,
  }
}
