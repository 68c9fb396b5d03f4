import { computed, watch } from 'vue'
import { getColumnPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { TeamColumnIntro } from '@/apis/records/team'
import type { RequestState } from '@/composables'
import { isOwned, PAYMENT_RESULT_PAGE } from '@/features/team/columns'
import { buildLink } from '@/navigation'
import { teamColumnToBuy } from '@/services/handovers/payment'
import { COIN_BUY_TYPE, isProductAwaitingConfirmation, markPaymentConfirmed, usePurchase } from '@/services/purchase'
import { requireLoginAndPhoneNumber } from '@/store/gate'

/** The `type` of a request for the price of a team column. */
const TEAM_COLUMN_PRICE_TYPE = 2

/**
 * The purchase of a team column, which contains the courses and videos of a coach. The page starts it with
 * `startPurchase`, and passes `purchase` to the pay sheet.
 *
 * While `isAwaitingConfirmation` is true, the user has paid, but the server hasn't confirmed that yet. Then the page
 * must not offer the column again.
 */
export function useTeamPurchase(columnId: string, columnRequest: RequestState<TeamColumnIntro>) {
  // Removes the column of an earlier purchase. `startPurchase` stores this one.
  teamColumnToBuy.remove()

  const getProduct = () => ({ kind: 'team', id: columnId, name: columnRequest.data.value?.title })
  // Ends `isAwaitingConfirmation` as soon as a loaded column turns out to be the user's.
  watch(
    columnRequest.data,
    (column) => {
      if (column && isOwned(column)) markPaymentConfirmed(getProduct())
    },
    { immediate: true },
  )
  const purchase = usePurchase('team', {
    getProduct,
    // This page opens after the payment. `state` makes it show that the payment has succeeded.
    getPageAfterPayment: () => buildLink(PAYMENT_RESULT_PAGE, { state: true, columnId }),
    // In both requests, the server calls beans `integral`. In the second, it calls the id of the column `teacId`.
    getOrderToPay: ({ beans }) => generateOrderNO({ columnId, integral: beans, buyType: 'TEAM', payWay: 'MONEY' }),
    payWithCoins: ({ beans }) => buyRightnow({ teacId: columnId, integral: beans, buyType: COIN_BUY_TYPE.TEAM }),
    async refreshOwnership() {
      const column = await columnRequest.reload()
      if (!column) return undefined // The request has failed, so it isn't known whether the user owns the column.
      return isOwned(column)
    },
  })

  async function startPurchase() {
    if (!requireLoginAndPhoneNumber()) return
    // If the payment fails, the page with the result leads back to this column.
    teamColumnToBuy.set(columnId)
    await purchase.start(async () => ({
      variant: 'team',
      priceInfo: await getColumnPayInfo({ columnId, type: TEAM_COLUMN_PRICE_TYPE }),
    }))
  }

  const isAwaitingConfirmation = computed(() => isProductAwaitingConfirmation(getProduct()))
  return { purchase, startPurchase, isAwaitingConfirmation }
}
