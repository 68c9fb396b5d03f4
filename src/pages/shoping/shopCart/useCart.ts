import { computed, reactive, ref } from 'vue'
import { CHECKOUT_SOURCE, ON_SALE, type CartItem } from '@/apis/records/shop'
import { openCheckout } from '@/features/shop/checkout'
import { useAction } from '@/composables'
import { onShow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { session } from '@/store/session'
import { formatCentsShort } from '@/utils/prices'
import { isValid, getTotalCents } from './items'
import { useCartItems } from './useCartItems'

const CART_IS_EMPTY = '购物车为空！'

/** The selected rows, and whether "全选" is checked. */
interface Selection {
  ids: Set<number>
  all: boolean
}
const createSelection = (): Selection => reactive({ ids: new Set<number>(), all: false })
const clearSelection = (selection: Selection) => Object.assign(selection, { ids: new Set(), all: false })

/** The cart has two modes, for buying and for deleting. Each has its own selection. */
export function useCart() {
  const page = usePage()
  const { cartRequest, items, setCount, sendCounts, remove } = useCartItems()
  const isDeleting = ref(false)
  /** The number of rows to delete, while the user is asked to confirm it. */
  const deletionCount = ref(0)
  const selectedToBuy = createSelection()
  const selectedToDelete = createSelection()

  const selection = computed(() => (isDeleting.value ? selectedToDelete : selectedToBuy))
  const canSelect = (item: CartItem) => isDeleting.value || isValid(item)
  const selectedItems = computed(() =>
    items.value.filter((item) => selection.value.ids.has(item.id) && canSelect(item)),
  )
  const total = computed(() => formatCentsShort(getTotalCents(selectedItems.value)))

  let lastToken = session.token
  onShow(() => {
    // When the user comes back, nothing is selected any more, except if they only had to log in.
    if (session.token === lastToken) {
      clearSelection(selectedToBuy)
      clearSelection(selectedToDelete)
      deletionCount.value = 0
    }
    lastToken = session.token
  })

  function switchMode() {
    isDeleting.value = !isDeleting.value
    clearSelection(selectedToDelete)
  }

  function toggle({ id }: CartItem) {
    const { ids } = selection.value
    if (ids.has(id)) ids.delete(id)
    else ids.add(id)
    selection.value.all = selectedItems.value.length === items.value.length
  }

  function toggleAll() {
    if (!items.value.length) return toast(CART_IS_EMPTY)
    if (selection.value.all) {
      clearSelection(selection.value)
      return
    }
    const ids = items.value.filter(canSelect).map(({ id }) => id)
    if (!ids.length) return toast('没有有效商品!')
    Object.assign(selection.value, { ids: new Set(ids), all: true })
  }

  function open({ upShelf, goodsId }: CartItem) {
    if (isDeleting.value) return
    if (upShelf === ON_SALE) void openContent('goods', goodsId)
    else toast('商品已下架')
  }

  function askToDelete() {
    if (!items.value.length) toast(CART_IS_EMPTY)
    else if (!selectedItems.value.length) toast('请选择删除商品！')
    else deletionCount.value = selectedItems.value.length
  }

  const deleteSelected = useAction(async () => {
    const isDeleted = await remove(selectedItems.value.map(({ id }) => id))
    if (!isDeleted) return
    deletionCount.value = 0
    clearSelection(selectedToDelete)
    if (items.value.length) return
    clearSelection(selectedToBuy)
    isDeleting.value = false
    await cartRequest.reload()
  })

  const checkOut = useAction(async () => {
    const itemsToBuy = selectedItems.value
    if (!items.value.length) return toast(CART_IS_EMPTY)
    if (!getTotalCents(itemsToBuy)) return toast('请选择商品!')
    try {
      await sendCounts(itemsToBuy)
    } catch (error) {
      void cartRequest.reload() // One of the rows may be gone.
      throw error
    }
    if (topPage.value !== page) return
    const skuIds = itemsToBuy.map(({ id }) => id).join()
    await openCheckout({ type: CHECKOUT_SOURCE.CART, skuIds, goodsNums: '' })
  })

  return {
    cartRequest,
    items,
    setCount,
    open,
    checkOut,
    selection,
    selectedItems,
    total,
    canSelect,
    toggle,
    toggleAll,
    isDeleting,
    deletionCount,
    switchMode,
    askToDelete,
    deleteSelected,
  }
}
