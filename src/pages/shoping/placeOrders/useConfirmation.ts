import { computed, shallowRef } from 'vue'
import { createSilentError, getUnshownMessage } from '@/apis/http'
import { useAction, useLoadingOverlay, useRequest } from '@/composables'
import type { AddressHandBack } from '@/features/shop/addresses'
import { readCheckout } from '@/features/shop/checkout'
import { onShow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { confirmOrder, type ConfirmedOrder } from './confirmOrder'

const NO_CHECKOUT_MESSAGE = '订单信息获取失败，请刷新重试'

export type Confirmation = ReturnType<typeof useConfirmation>

/**
 * The order before it is placed, with its address and amounts. They are loaded whenever the page is shown, and when the
 * user chooses another address.
 */
export function useConfirmation() {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  /** The address for which the amounts are loaded. Without it, the server chooses one. */
  let addressId = Number(page.query.newAddressId) || undefined
  /** The user has changed an address, and the amounts for it aren't loaded yet. */
  const isOutdated = shallowRef(false)
  /**
   * The order as it was placed. From then on nothing is loaded any more: the beans are used and the cart rows are gone,
   * so the server would calculate different amounts.
   */
  const placedOrder = shallowRef<ConfirmedOrder>()

  const confirmationRequest = useRequest(
    async () => {
      const infos = readCheckout()
      if (infos) return confirmOrder(infos, addressId)
      toast(NO_CHECKOUT_MESSAGE)
      throw createSilentError(NO_CHECKOUT_MESSAGE)
    },
    { immediate: false },
  )

  async function confirm() {
    if (placedOrder.value) return undefined
    const order = await confirmationRequest.reload()
    if (order) {
      addressId = order.address?.id
      isOutdated.value = false
    }
    return order
  }
  onShow(confirm)

  /** For what the user has tapped: shows a loading overlay, and a message if the request fails. */
  async function confirmWithOverlay() {
    const hideLoadingOverlay = showLoadingOverlay()
    const order = await confirm().finally(hideLoadingOverlay)
    if (!order && confirmationRequest.error.value) toast(getUnshownMessage(confirmationRequest.error.value))
    return order
  }

  return {
    confirmationRequest,
    order: computed(() => placedOrder.value ?? confirmationRequest.data.value),
    placedOrder,
    isOutdated,
    confirmAgain: useAction(confirmWithOverlay),
    chooseAddress: useAction(async (id: number) => {
      const previousId = addressId
      addressId = id
      const order = await confirmWithOverlay()
      if (!order) addressId = previousId
    }),
    /** The address page calls this function after the user has saved or deleted an address there. */
    chooseValue({ newAddressId, fromSaveAddress }: AddressHandBack) {
      addressId = fromSaveAddress ? newAddressId : undefined
      isOutdated.value = true
      // Usually the page loads the order when it is shown again. But if the server was slow, the user is back already.
      if (page.view.isVisible) void confirm()
    },
  }
}
