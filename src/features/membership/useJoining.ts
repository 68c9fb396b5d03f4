import { computed, ref, watch } from 'vue'
import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { buyRightnow } from '@/apis/member'
import type { PriceInfo } from '@/apis/records/payment'
import { buyFreeVip, generateOrderNO } from '@/apis/study'
import { useAction, useCover } from '@/habits'
import { toast } from '@/platform/feedback'
import { sellsForCoins, usePurchase, type Purchase } from '@/services/purchase'
import { passGate } from '@/store/gate'
import type { ItemId } from '@/store/player'
import { toCents } from '@/utils/prices'
import { wait } from '@/utils/wait'

/** What a member can join: one column, the membership, or the membership as a free upgrade. */
export type Way = 'column' | 'vip' | 'free'
type Ware = Exclude<Way, 'free'>

export interface JoiningOptions {
  columnId: () => ItemId
  /** The page that shows what was bought. */
  target: () => string
  /** Who brought the member here, if anybody. */
  promoter: () => ItemId
  reload: () => Promise<unknown>
  /** By these numbers the server knows its ways to pay for it. */
  queryType: Record<Ware, number>
  /** iOS members pay from their coin balance while the store asks for it. */
  coins?: boolean
}

export interface Joining {
  purchase: Purchase
  /** What the member is asked to read and accept first. */
  readonly reading: { value: Way | undefined }
  readonly busy: { readonly value: boolean }
  start(way: Way): void
  accept(): void
  leave(): void
  /** The offer has changed: an open sheet closes, and the next attempt begins afresh. */
  startOver(): void
}

const UPGRADED_MS = 1500
const buyTypes = { column: 'COLUMN', vip: 'VIP' }
const coinTypes = { column: 0, vip: 1 }

/** From the tap on a price to the order: the agreement once an attempt, then login and phone, then the price in full. */
export function useJoining({ columnId, target, promoter, reload, queryType, coins }: JoiningOptions): Joining {
  const reading = ref<Way>()
  const cover = useCover()
  let accepted = false
  let ware: Ware = 'column'
  let info: PriceInfo | undefined

  const purchase = usePurchase('course', {
    target,
    async order({ integral }) {
      const promoteId = promoter()
      const request = promoteId ? { promoteId } : {}
      const deal =
        ware === 'column' && toCents(info?.columnDiscountsPrice) > 0
          ? { columnDiscountsPrice: String(info!.columnDiscountsPrice) }
          : {}
      const order = await generateOrderNO({
        ...request,
        ...deal,
        columnId: columnId(),
        buyType: buyTypes[ware],
        integral,
        payWay: 'MONEY',
      })
      if (order?.orderNo) accepted = false
      return { orderNo: '', ...order, request, queryType: queryType[ware] }
    },
  })
  // A sheet that closes without buying ends the attempt.
  watch(
    () => purchase.sheet,
    (sheet) => {
      if (!sheet && !purchase.locked) accepted = false
    },
  )

  const offer = useAction(async (chosen: Ware) => {
    ware = chosen
    if (coins && sellsForCoins())
      return purchase.payWithCoins(() => buyRightnow({ teacId: columnId(), buyType: coinTypes[ware], integral: 0 }))
    info =
      ware === 'column'
        ? await getColumnPayInfo({ columnId: columnId() })
        : await getUserIntegralPayInfo({ buyType: 1, columnId: columnId() })
    purchase.offer({ form: ware === 'column' ? 'column' : 'general', queryType: queryType[ware], info })
  })

  const upgrade = useAction(async () => {
    const uncover = cover('正在加载')
    await buyFreeVip().finally(uncover)
    toast('升级成功')
    await wait(UPGRADED_MS)
    await reload()
  })

  const busy = computed(() => purchase.locked || offer.running.value || upgrade.running.value)
  function start(way: Way) {
    if (busy.value) return
    if (!accepted) reading.value = way
    else if (passGate()) void (way === 'free' ? upgrade() : offer(way))
  }

  return {
    purchase,
    reading,
    busy,
    start,
    accept() {
      const { value: way } = reading
      reading.value = undefined
      accepted = true
      if (way) start(way)
    },
    leave() {
      reading.value = undefined
    },
    startOver() {
      accepted = false
      purchase.close()
    },
  }
}
