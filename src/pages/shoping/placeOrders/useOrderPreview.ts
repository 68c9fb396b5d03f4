import { computed, shallowRef } from 'vue'
import { createSilentError, getUnshownMessage } from '@/apis/http'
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
  /** How often the user has saved or deleted an address. Previews that were requested before are outdated. */
  let addressChangeCount = 0
  /** The user has changed an address, and the amounts for it aren't loaded yet. */
  const isOutdated = shallowRef(false)
  /**
   * The order as it was placed, set by `useOrderPlacement`. From then on nothing is loaded any more: the beans are used
   * and the cart rows are gone, so the server would calculate different amounts.
   */
  const placedOrder = shallowRef<OrderPreview>()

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

  async function loadPreview() {
    if (placedOrder.value) return undefined
    const countBefore = addressChangeCount
    const preview = await previewRequest.reload()
    if (preview && addressChangeCount === countBefore) {
      addressId = preview.address?.id
      isOutdated.value = false
    }
    return preview
  }
  onShow(loadPreview)

  /** For a user who waits for the result: shows a loading overlay, and a message if the request fails. */
  async function loadPreviewWithOverlay() {
    const hideLoadingOverlay = showLoadingOverlay()
    const preview = await loadPreview().finally(hideLoadingOverlay)
    const error = previewRequest.error.value
    if (!preview && error) toast(getUnshownMessage(error))
    return preview
  }

  const chooseAddress = useAction(async (id: number) => {
    const previousId = addressId
    addressId = id
    const preview = await loadPreviewWithOverlay()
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

  return {
    previewRequest,
    order: computed(() => placedOrder.value ?? previewRequest.data.value),
    placedOrder,
    isOutdated,
    reloadPreview: useAction(loadPreviewWithOverlay),
    chooseAddress,
    chooseValue,
  }
}
