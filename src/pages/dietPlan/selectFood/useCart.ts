import { ref, watch } from 'vue'
import type { FoodItem } from '@/apis/records/diet'
import { useAction, useSelectedDay } from '@/composables'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { addToCart, removeFromCart, scaleToWeight } from './cart'
import { useMealSubmission } from './useMealSubmission'
import { useStoredFoods } from './useStoredFoods'

export type CartState = ReturnType<typeof useCart>

/**
 * The cart: the foods that the user has chosen, with their weights. They stay on the phone until `submit` has added all
 * of them to one day of the food diary.
 */
export function useCart() {
  // `time` is the midnight of the day for which the page was opened. Without it, the foods are for today.
  const { time } = usePage().query
  const day = useSelectedDay(Number(time) || undefined)
  const foods = useStoredFoods(day)
  const submit = useMealSubmission(day, foods)

  /** Whether the sheet that lists the foods in the cart is open. It closes when the cart becomes empty. */
  const isSheetOpen = ref(false)
  watch(foods, (newFoods) => {
    if (!newFoods.length) isSheetOpen.value = false
  })

  /**
   * Adds a food, or changes its weight if the cart already contains it. If the cart is full, tells the user and returns
   * false.
   */
  function addFood(food: FoodItem, weight: number): boolean {
    const newFoods = addToCart(foods.value, scaleToWeight(food, weight))
    const isFull = newFoods === undefined
    if (isFull) {
      toast('单次添加已达上限，完成后可再次添加')
      return false
    }
    foods.value = newFoods
    return true
  }

  function removeFood(food: FoodItem) {
    foods.value = removeFromCart(foods.value, food)
  }

  /** Removes all foods, after asking the user. */
  const clear = useAction(async () => {
    const isConfirmed = await showModal({ texts: '确定清空当前所选择的有食物吗', confirmText: '确认' })
    if (isConfirmed) foods.value = []
  })

  return { foods, isSheetOpen, addFood, removeFood, clear, submit }
}
