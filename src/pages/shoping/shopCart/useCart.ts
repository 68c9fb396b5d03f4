import { computed, reactive, ref } from 'vue'
import { BOUGHT_FROM, ON_SALE, type CartItem } from '@/apis/records/shop'
import { openCheckout } from '@/features/shop/checkout'
import { useAction } from '@/habits'
import { onShow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { session } from '@/store/session'
import { tidyCents } from '@/utils/prices'
import { isValid, totalOf } from './items'
import { useCartItems } from './useCartItems'

const EMPTY = '购物车为空！'

/** The rows that are ticked, and whether "全选" is. */
const newTicks = () => reactive({ ids: new Set<number>(), all: false })
type Ticks = ReturnType<typeof newTicks>
const untick = (ticks: Ticks) => Object.assign(ticks, { ids: new Set(), all: false })

/** The cart's two modes. What is ticked for buying is remembered while the member deletes. */
export function useCart() {
  const page = usePage()
  const { record, items, setCount, sendCounts, remove } = useCartItems()
  const deleting = ref(false)
  /** How many rows the open question is about. */
  const asking = ref(0)
  const toBuy = newTicks()
  const toDelete = newTicks()

  const ticks = computed(() => (deleting.value ? toDelete : toBuy))
  const canTick = (item: CartItem) => deleting.value || isValid(item)
  const ticked = computed(() => items.value.filter((item) => ticks.value.ids.has(item.id) && canTick(item)))
  /** Who saw the cart last: a return drops the ticks and the question about them, but for whoever was sent to log in. */
  let { token } = session
  onShow(() => {
    if (token === session.token) {
      ;[toBuy, toDelete].forEach(untick)
      asking.value = 0
    }
    token = session.token
  })

  function switchMode() {
    deleting.value = !deleting.value
    untick(toDelete)
  }

  function toggle({ id }: CartItem) {
    const { ids } = ticks.value
    if (!ids.delete(id)) ids.add(id)
    ticks.value.all = ticked.value.length === items.value.length
  }

  function toggleAll() {
    const ids = items.value.filter(canTick).map(({ id }) => id)
    if (!items.value.length) toast(EMPTY)
    else if (ticks.value.all) untick(ticks.value)
    else if (!ids.length) toast('没有有效商品!')
    else Object.assign(ticks.value, { ids: new Set(ids), all: true })
  }

  function open({ upShelf, goodsId }: CartItem) {
    if (deleting.value) return
    if (upShelf === ON_SALE) void openContent('goods', goodsId)
    else toast('商品已下架')
  }

  function askToDelete() {
    if (!items.value.length) toast(EMPTY)
    else if (!ticked.value.length) toast('请选择删除商品！')
    else asking.value = ticked.value.length
  }

  const deleteTicked = useAction(async () => {
    if (!(await remove(ticked.value.map(({ id }) => id)))) return
    asking.value = 0
    untick(toDelete)
    if (items.value.length) return
    untick(toBuy)
    deleting.value = false
    await record.reload()
  })

  const checkOut = useAction(async () => {
    const rows = ticked.value
    if (!items.value.length) return toast(EMPTY)
    if (!totalOf(rows)) return toast('请选择商品!')
    await sendCounts(rows).catch((error) => {
      void record.reload() // a row may be gone
      throw error
    })
    if (topPage.value === page)
      await openCheckout({ type: BOUGHT_FROM.CART, skuIds: rows.map(({ id }) => id).join(), goodsNums: '' })
  })

  const total = computed(() => tidyCents(totalOf(ticked.value)))
  const selection = { ticks, ticked, total, canTick, toggle, toggleAll }
  const deletion = { deleting, asking, switchMode, askToDelete, deleteTicked }
  return { record, items, setCount, open, checkOut, ...selection, ...deletion }
}
