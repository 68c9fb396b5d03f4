import { computed, watch } from 'vue'
import { getColumnPayInfo } from '@/apis/growth'
import { required } from '@/apis/http'
import { buyRightnow } from '@/apis/member'
import type { TeamColumnIntroduce } from '@/apis/records/team'
import { generateOrderNO } from '@/apis/study'
import { linkTo } from '@/features/lessons/kinds/kind'
import { BEING_BOUGHT, RESULT_PAGE } from '@/features/team/columns'
import type { RecordState } from '@/habits'
import { storage } from '@/platform/storage'
import { isConfirming, noteOwned, usePurchase } from '@/services/purchase'
import { passGate } from '@/store/gate'

/** A team column's number, where the server is asked for its price or paid with coins. */
const TEAM_COLUMN = 2

export function useTeamPurchase(columnId: string, column: RecordState<TeamColumnIntroduce>) {
  storage.remove(BEING_BOUGHT)

  const product = () => ({ kind: 'team', id: columnId, name: column.data.value?.title })
  watch(column.data, (found) => found?.canBuy && noteOwned(product()), { immediate: true })
  const purchase = usePurchase('team', {
    product,
    target: () => linkTo(RESULT_PAGE, { state: true, columnId }),
    order: ({ integral }) => generateOrderNO({ columnId, integral, buyType: 'TEAM', payWay: 'MONEY' }),
    coins: ({ integral }) => buyRightnow({ teacId: columnId, buyType: TEAM_COLUMN, integral }),
    owned: () => column.reload().then((found) => found && Boolean(found.canBuy)),
  })

  async function buy() {
    if (!passGate()) return
    storage.set(BEING_BOUGHT, columnId)
    await purchase.offer(async () => ({
      form: 'team',
      info: required(await getColumnPayInfo({ columnId, type: TEAM_COLUMN })),
    }))
  }

  return { purchase, buy, confirming: computed(() => isConfirming(product())) }
}
