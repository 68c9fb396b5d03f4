import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getColumnPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { TeamColumnIntroduce } from '@/apis/records/team'
import type { RequestState } from '@/composables'
import { PAYMENT_RESULT_PAGE } from '@/features/team/columns'
import { buildLink } from '@/navigation'
import { teamColumnToBuy } from '@/services/handovers/payment'
import { isProductAwaitingConfirmation, markPaymentConfirmed, usePurchase } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'

/** The server's number for team columns, in requests for a price and in payments with coins. */
const TEAM_COLUMN = 2

/**
 * Sells a team column. While `isConfirming` is true, the user has paid, but the server doesn't know it yet. Then the
 * page must not offer the column again.
 */
export function useTeamPurchase(columnId: string, columnRequest: RequestState<TeamColumnIntroduce>) {
  // It was stored for the page with the result of an earlier payment.
  teamColumnToBuy.remove()

  const getProduct = () => ({ kind: 'team', id: columnId, name: columnRequest.data.value?.title })
  watch(
    columnRequest.data,
    (introduction) => {
      if (isOwned(introduction)) markPaymentConfirmed(getProduct())
    },
    { immediate: true },
  )
  const purchase = usePurchase('team', {
    getProduct,
    getTarget: () => buildLink(PAYMENT_RESULT_PAGE, { state: true, columnId }),
    createOrder: ({ beans: integral }) => generateOrderNO({ columnId, integral, buyType: 'TEAM', payWay: 'MONEY' }),
    // In this request, the server calls the id of the column `teacId`.
    payWithCoins: ({ beans: integral }) => buyRightnow({ teacId: columnId, buyType: TEAM_COLUMN, integral }),
    async refreshOwnership() {
      const introduction = await columnRequest.reload()
      return introduction && isOwned(introduction)
    },
  })

  async function startPurchase() {
    if (!requireLoginAndPhone()) return
    teamColumnToBuy.set(columnId)
    await purchase.start(async () => ({
      variant: 'team',
      priceInfo: requireData(await getColumnPayInfo({ columnId, type: TEAM_COLUMN })),
    }))
  }

  return { purchase, startPurchase, isConfirming: computed(() => isProductAwaitingConfirmation(getProduct())) }
}

const isOwned = (column?: TeamColumnIntroduce) => Boolean(column?.canBuy)
