import { ref, watch } from 'vue'
import type { FoodItem } from '@/apis/records/diet'
import { useAction, useSelectedDay } from '@/composables'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { addToCart, removeFromCart, scaleToWeight } from './cart'
import { useMealSubmission } from './useMealSubmission'
import { useStoredRows } from './useStoredRows'

export type Cart = ReturnType<typeof useCart>

/** The foods that the user has weighed. `submit` adds all of them to one day of the food diary. */
export function useCart() {
  const { time } = usePage().query
  const day = useSelectedDay(Number(time) || undefined)
  const rows = useStoredRows(day)
  const submit = useMealSubmission(day, rows)

  const isSheetOpen = ref(false)
  watch(rows, (newRows) => {
    if (!newRows.length) isSheetOpen.value = false
  })

  /** Returns whether the food was added. This fails if the cart is full, and the user is told so. */
  function addFood(food: FoodItem, weight: number): boolean {
    const newRows = addToCart(rows.value, scaleToWeight(food, weight))
    if (!newRows) {
      toast('单次添加已达上限，完成后可再次添加')
      return false
    }
    rows.value = newRows
    return true
  }

  function removeFood(food: FoodItem) {
    rows.value = removeFromCart(rows.value, food)
  }

  /** Removes all foods, after asking the user. */
  const clear = useAction(async () => {
    const isConfirmed = await showModal({ texts: '确定清空当前所选择的有食物吗', confirmText: '确认' })
    if (isConfirmed) rows.value = []
  })

  return { rows, isSheetOpen, addFood, removeFood, clear, submit }
}
