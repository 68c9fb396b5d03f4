import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getColumnPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { TeamColumnIntroduce } from '@/apis/records/team'
import type { RequestState } from '@/composables'
import { PAYMENT_RESULT_PAGE } from '@/features/team/columns'
import { buildLink } from '@/navigation'
import { teamColumnToBuy } from '@/services/handovers/payment'
import { COIN_BUY_TYPE, isProductAwaitingConfirmation, markPaymentConfirmed, usePurchase } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'

/** The `type` of a request for the price of a team column. */
const TEAM_COLUMN_PRICE_TYPE = 2

/**
 * The purchase of a team column, which contains the courses and videos of a coach. The page starts it with
 * `startPurchase`, and passes `purchase` to the pay sheet.
 *
 * While `isAwaitingConfirmation` is true, the user has paid, but the server hasn't confirmed that yet. Then the page must
 * not offer the column again.
 */
export function useTeamPurchase(columnId: string, columnRequest: RequestState<TeamColumnIntroduce>) {
  // The user may have given up the purchase of another column. The result page must not lead back to that one.
  teamColumnToBuy.remove()

  const getProduct = () => ({ kind: 'team', id: columnId, name: columnRequest.data.value?.title })
  // The server may confirm the payment at any time, so this checks the column whenever the page has loaded it, for example
  // when the user returns to the page.
  watch(
    columnRequest.data,
    (introduction) => {
      if (introduction && isOwned(introduction)) markPaymentConfirmed(getProduct())
    },
    { immediate: true },
  )
  const purchase = usePurchase('team', {
    getProduct,
    // What opens after the payment. `state` tells the result page that it has succeeded.
    getTarget: () => buildLink(PAYMENT_RESULT_PAGE, { state: true, columnId }),
    // Users pay with money or with coins, and in both cases, they can pay a part of the price with beans. The server calls
    // beans `integral`. The request for coins calls the id of the column `teacId`.
    createOrder: ({ beans }) => generateOrderNO({ columnId, integral: beans, buyType: 'TEAM', payWay: 'MONEY' }),
    payWithCoins: ({ beans }) => buyRightnow({ teacId: columnId, integral: beans, buyType: COIN_BUY_TYPE.TEAM }),
    async refreshOwnership() {
      const introduction = await columnRequest.reload()
      // If the request has failed, it isn't known whether the user owns the column.
      if (!introduction) return undefined
      return isOwned(introduction)
    },
  })

  async function startPurchase() {
    if (!requireLoginAndPhone()) return
    // If the payment fails, the page with the result leads back to this column.
    teamColumnToBuy.set(columnId)
    await purchase.start(async () => ({
      variant: 'team',
      priceInfo: requireData(await getColumnPayInfo({ columnId, type: TEAM_COLUMN_PRICE_TYPE })),
    }))
  }

  const isAwaitingConfirmation = computed(() => isProductAwaitingConfirmation(getProduct()))
  return { purchase, startPurchase, isAwaitingConfirmation }
}

/** Despite its name, `canBuy` is true if the user has already bought the column. */
export const isOwned = ({ canBuy }: TeamColumnIntroduce) => Boolean(canBuy)
