import { computed, ref, watch } from 'vue'
import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { required } from '@/apis/http'
import { buyRightnow } from '@/apis/member'
import type { PriceInfo } from '@/apis/records/payment'
import { buyFreeVip, generateOrderNO } from '@/apis/study'
import { inSeconds, useCountdown, useCover, useHandIn, type RecordState } from '@/habits'
import { toast } from '@/platform/feedback'
import {
  COIN_WARE,
  isConfirming,
  noteOwned,
  usePurchase,
  type Offer,
  type Product,
  type Purchase,
  type QueryType,
} from '@/services/purchase'
import { passGate } from '@/store/gate'
import { closePlayer, type ItemId } from '@/store/player'
import { toCents } from '@/utils/prices'
import { wait } from '@/utils/wait'
import { columnProduct, VIP_PRODUCT } from './products'

/** What a member can join: one column, the membership, or the membership as a free upgrade. */
export type Way = 'column' | 'vip' | 'free'
type Ware = Exclude<Way, 'free'>

interface JoiningOptions<R> {
  columnId: () => ItemId
  columnName: () => string | undefined
  /** The page that shows what was bought. */
  target: () => string
  /** Who brought the member here, if anybody. */
  promoter: () => ItemId
  record: Pick<RecordState<R>, 'data' | 'reload'>
  /** Whether the page's record says that the member has it. */
  has: (record: R, product: Product) => boolean | undefined
  /** By these numbers the server knows its ways to pay for it. */
  queryType: Record<Ware, QueryType>
  /** For how many seconds the membership costs only the difference, as the page's record has just said. */
  upgradeSeconds: () => number | undefined
  /** iOS members pay from their coin balance while the store asks for it. */
  coins?: boolean
}

export interface Joining {
  purchase: Purchase
  /** What the member is asked to read and accept first. */
  readonly reading: { value: Way | undefined }
  readonly busy: { readonly value: boolean }
  /** The column or the membership was paid for, and the server doesn't know yet. */
  readonly confirming: { readonly value: boolean }
  /** What is left of that time; empty while there is none. */
  readonly upgradeLeft: { readonly value: string }
  start(way: Way): void
  accept(): void
  leave(): void
}

const UPGRADED_MS = 1500
const buyTypes = { column: 'COLUMN', vip: 'VIP' }
const coinTypes = { column: COIN_WARE.COLUMN, vip: COIN_WARE.VIP }

/** From the tap on a price to the order: the agreement once an attempt, then login and phone, then the price in full. */
export function useJoining<R>(options: JoiningOptions<R>): Joining {
  const { columnId, columnName, target, promoter, record, has, queryType } = options
  const reading = ref<Way>()
  const cover = useCover()
  let accepted = false
  let ware: Ware = 'column'
  let info: PriceInfo | undefined

  /** A column at the member's own price is ordered at that price. */
  const deal = () =>
    ware === 'column' && toCents(info?.columnDiscountsPrice) > 0
      ? { columnDiscountsPrice: String(info!.columnDiscountsPrice) }
      : {}
  const coins = () => buyRightnow({ teacId: columnId(), buyType: coinTypes[ware], integral: 0, ...deal() })
  const purchase = usePurchase('course', {
    product: () => (ware === 'vip' ? VIP_PRODUCT : columnProduct(columnId(), columnName())),
    target,
    coins: options.coins ? coins : undefined,
    owned: (product) => record.reload().then((found) => found && has(found, product)),
    async order({ integral }) {
      const promoteId = promoter()
      const request = promoteId ? { promoteId } : {}
      const order = await generateOrderNO({
        ...request,
        ...deal(),
        columnId: columnId(),
        buyType: buyTypes[ware],
        integral,
        payWay: 'MONEY',
      })
      if (order?.orderId) accepted = false
      return order && { ...order, request, queryType: queryType[ware] }
    },
  })
  watch(
    record.data,
    (found) => {
      const products = [columnProduct(columnId()), VIP_PRODUCT]
      products.filter((product) => found && has(found, product)).forEach(noteOwned)
    },
    { immediate: true },
  )
  // A sheet that closes without buying ends the attempt.
  watch(
    () => purchase.sheet,
    (sheet) => {
      if (!sheet && !purchase.locked) accepted = false
    },
  )

  async function price(): Promise<Offer> {
    info =
      ware === 'column'
        ? await getColumnPayInfo({ columnId: columnId() })
        : await getUserIntegralPayInfo({ buyType: 1, columnId: columnId() })
    return { form: ware === 'column' ? 'column' : 'general', queryType: queryType[ware], info }
  }
  function offer(chosen: Ware) {
    ware = chosen
    return purchase.offer(price)
  }

  const upgrade = useHandIn({
    verb: '升级',
    single: true,
    send: (_: void, signal) => buyFreeVip({}, { signal }).finally(cover('正在加载')),
    arrived: async () => has(required(await record.reload()), VIP_PRODUCT),
    async done() {
      closePlayer() // it may hold a sample
      toast('升级成功')
      await wait(UPGRADED_MS)
      await record.reload()
    },
  })

  function upgradeEnds() {
    const seconds = options.upgradeSeconds()
    return seconds && seconds > 0 ? inSeconds(seconds) : undefined
  }
  // The price has changed: the attempt ends, also at its agreement, after which coins would be taken at once.
  const countdown = useCountdown(upgradeEnds, () => {
    accepted = false
    reading.value = undefined
    purchase.close()
    void record.reload()
  })

  const busy = computed(() => purchase.locked || upgrade.running.value)
  function start(way: Way) {
    if (busy.value) return
    if (!accepted) reading.value = way
    else if (passGate()) void (way === 'free' ? upgrade() : offer(way))
  }

  return {
    purchase,
    reading,
    busy,
    confirming: computed(() => isConfirming(columnProduct(columnId()), VIP_PRODUCT)),
    upgradeLeft: countdown.text,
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
  }
}
