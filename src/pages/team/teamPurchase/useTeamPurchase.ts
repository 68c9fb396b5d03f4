import { computed, watch } from 'vue'
import { getColumnPayInfo } from '@/apis/growth'
import { requireData } from '@/apis/http'
import { buyRightnow } from '@/apis/member'
import type { TeamColumnIntroduce } from '@/apis/records/team'
import { generateOrderNO } from '@/apis/study'
import type { RequestState } from '@/composables'
import { COLUMN_RESULT_PAGE } from '@/features/team/columns'
import { buildLink } from '@/navigation'
import { teamColumnToBuy } from '@/services/handovers'
import { isAwaitingConfirmation, confirmPaymentOf, usePurchase } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'

/** The server's number for team columns, in requests for a price and in payments with coins. */
const TEAM_COLUMN = 2

/** Sells a team column. `confirming`: the user has paid, but the server doesn't know it yet. */
export function useTeamPurchase(columnId: string, column: RequestState<TeamColumnIntroduce>) {
  teamColumnToBuy.remove()

  const getProduct = () => ({ kind: 'team', id: columnId, name: column.data.value?.title })
  watch(
    column.data,
    (introduction) => {
      const isOwned = introduction?.canBuy
      if (isOwned) confirmPaymentOf(getProduct())
    },
    { immediate: true },
  )
  const purchase = usePurchase('team', {
    product: getProduct,
    target: () => buildLink(COLUMN_RESULT_PAGE, { state: true, columnId }),
    createOrder: ({ integral }) => generateOrderNO({ columnId, integral, buyType: 'TEAM', payWay: 'MONEY' }),
    payWithCoins: ({ integral }) => buyRightnow({ teacId: columnId, buyType: TEAM_COLUMN, integral }),
    async checkOwned() {
      const introduction = await column.reload()
      return introduction && Boolean(introduction.canBuy)
    },
  })

  async function buy() {
    if (!requireLoginAndPhone()) return
    teamColumnToBuy.set(columnId)
    await purchase.start(async () => ({
      variant: 'team',
      priceInfo: requireData(await getColumnPayInfo({ columnId, type: TEAM_COLUMN })),
    }))
  }

  return { purchase, buy, isConfirming: computed(() => isAwaitingConfirmation(getProduct())) }
}
