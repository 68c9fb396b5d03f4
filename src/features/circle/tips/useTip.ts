import { computed, onScopeDispose, shallowRef } from 'vue'
import { RequestError, required, type Fields } from '@/apis/http'
import { createGratitudeOrder, interactRewardView } from '@/apis/interactLearning'
import type { GratitudeRewardView } from '@/apis/records/circle'
import { useAction } from '@/habits'
import type { Params } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { proposeTopUp, QUERY_TYPE, useBought, usePurchase, type Product } from '@/services/purchase'
import { passGate } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** What a member thanks for. */
interface TipItem {
  product: Product
  /** How both endpoints name it. */
  fields: Fields
  /** What the order says besides: who is thanked. */
  order: Fields
  /** At the top of the popup. */
  picture?: string
  notice: { path: string; query: Params }
  /** How many tips it has, where their number is limited. */
  tips?: number
  /** The member has thanked for it before. */
  thanked?: boolean
}

interface TipOptions {
  /** The page's own address. */
  target(): string
  /** A tip has arrived. After a payment that outlasted the page, nobody knows for what. */
  given?(item?: TipItem): unknown
  /** Whether the member has thanked for this, as the server shows it now; nothing where that can't be seen. */
  thanked?(product: Product): Promise<boolean | undefined>
}

const MARKS = { postTip: 'trendPaySuccess', lessonTip: 'mutualPaySuccess' } as const
const MOST_TIPS = 100
const HEARTS_MS = 2000

/**
 * Thanking with money, from the button to the hearts; `TipPopup` draws the popup and the pay sheet.
 *
 *     const tip = useTip('lessonTip', { target: () => `/pages/home/mutualDetail/MutualDetail?id=${id}` })
 *     <button @click="tip.open(item)">感恩<HeartBurst v-if="tip.hearts.value" /></button>
 *     <TipPopup :tip="tip" words="希望我的分享能帮助到你" />
 */
export function useTip(purpose: keyof typeof MARKS, { target, given, thanked: isThanked }: TipOptions) {
  const item = shallowRef<TipItem>()
  const view = shallowRef<GratitudeRewardView>()
  const shown = shallowRef(false)
  const chosen = shallowRef(0)
  const hearts = shallowRef(false)
  const reward = computed(() => view.value?.gratitudeAmount?.[chosen.value])

  /** What was thanked for last. The popup may show another by now. */
  let thanked: TipItem | undefined
  function placeOrder() {
    thanked = item.value!
    return createGratitudeOrder({ ...thanked.fields, ...thanked.order, reward: reward.value })
  }

  function product(): Product {
    const leaves = toCents(view.value!.remainingSum) - toCents(reward.value)
    const { product, thanked: before } = item.value!
    return purchase.byCoins ? { ...product, leaves, first: before === false } : product
  }
  /** Its coins may have been taken, and no record tells. */
  let doubtful: Product | undefined
  /**
   * After a lost answer: a first tip is seen where it was given. A further one leaves no trace there but the balance it
   * should leave. Any other balance says nothing: it may be late, or have changed otherwise.
   */
  async function tookCoins(product: Product): Promise<boolean | undefined> {
    const { leaves, first } = product
    if (leaves === undefined || !item.value) return false
    const seen = first ? await isThanked?.(product) : undefined
    if (seen !== undefined) return seen
    const now = await interactRewardView(item.value.fields).catch(() => undefined)
    if (!now) return undefined
    const taken = toCents(now.remainingSum) === leaves
    doubtful = taken ? undefined : product
    return taken
  }

  async function giveCoins() {
    const { kind, id } = item.value!.product
    if (doubtful?.kind === kind && doubtful.id === id) {
      const { confirmed } = await dialog({
        title: '温馨提示',
        text: '上一次可能已经感恩成功，请先查看一下余额。要再感恩一次吗？',
        confirmText: '再次感恩',
        showCancel: true,
      })
      if (!confirmed) throw new RequestError('', { told: true })
      doubtful = undefined
    }
    return required(await placeOrder())
  }

  const purchase = usePurchase(purpose, {
    product,
    target,
    coins: giveCoins,
    owned: tookCoins,
    async order() {
      const made = await placeOrder()
      return made?.orderCode ? { orderId: made.orderId, orderNo: made.orderCode } : null
    },
  })

  const open = useAction(async (wanted: TipItem) => {
    if (!passGate() || purchase.locked) return
    if ((wanted.tips ?? 0) >= MOST_TIPS) return toast('已达感恩上限')
    view.value = required(await interactRewardView(wanted.fields))
    item.value = wanted
    chosen.value = 0
    shown.value = true
  })

  function close() {
    shown.value = false
  }

  async function give() {
    const price = reward.value
    if (price === undefined) return
    if (purchase.byCoins && toCents(view.value?.remainingSum) < toCents(price)) {
      close()
      return proposeTopUp()
    }
    // Coins are taken under the popup, which stays if they can't be.
    if (!purchase.byCoins) close()
    await purchase.offer({ form: 'plain', queryType: QUERY_TYPE.TIP, info: { price } })
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))
  useBought(MARKS[purpose], () => {
    close()
    hearts.value = true
    clearTimeout(timer)
    timer = setTimeout(() => {
      hearts.value = false
    }, HEARTS_MS)
    given?.(thanked)
  })

  return { item, view, shown, chosen, hearts, purchase, open, close, give }
}
export type Tip = ReturnType<typeof useTip>
