import { ref, watch, type Ref } from 'vue'
import { foodHomePageList, selectFood } from '@/apis/activity'
import type { FoodItem } from '@/apis/records/diet'
import {
  useRowPrefetch,
  detectNewRow,
  useAction,
  useLoadingOverlay,
  useSelectedDay,
  useDraft,
  useSubmission,
  usePageTimeout,
} from '@/composables'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { goBackOrHome } from '@/services/leavePage'
import { isRepeatedPage, toList } from '@/utils/lists'
import { addToCart, removeFromCart, scaleToWeight } from './cart'

/** What is sent of each food. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
interface Meal {
  day: number
  portions: Portion[]
}

/** The `source` that the server expects if the user came by a shared link. */
const SHARED_LINK_SOURCE = 2
const PAGE_SIZE = 30

export type Cart = ReturnType<typeof useCart>

/** The foods that the user has weighed and will add to one day of the diary, all at once. */
export function useCart() {
  const { time, source = 1, promoteId } = usePage().query
  const showLoadingOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const day = useSelectedDay(Number(time) || undefined)
  const rows = useStoredRows(day)
  const isSheetOpen = ref(false)

  function setRows(newRows: FoodItem[]) {
    rows.value = newRows
    if (!newRows.length) isSheetOpen.value = false
  }

  /** Returns false if the cart is full. */
  function add(food: FoodItem, weight: number): boolean {
    const newRows = addToCart(rows.value, scaleToWeight(food, weight))
    if (!newRows) {
      toast('单次添加已达上限，完成后可再次添加')
      return false
    }
    setRows(newRows)
    return true
  }

  const clear = useAction(async () => {
    const isConfirmed = await showModal({ texts: '确定清空当前所选择的有食物吗', confirmText: '确认' })
    if (isConfirmed) setRows([])
  })

  function toMeal(): Meal | undefined {
    if (!rows.value.length) return undefined
    return { day: day.value, portions: rows.value.map(({ foodId, unitNum }) => ({ foodId, unitNum })) }
  }

  // The user can't remove a food from the diary, so no food may be sent twice.
  const eatenFoods = useRowPrefetch(() => fetchEatenFoods(day.value))
  watch(day, eatenFoods.prefetch, { immediate: true })
  const submitMeal = useSubmission({
    draft: {
      getKey: () => getAttemptKey(day.value),
      removeSent({ portions }) {
        const wasSent = (row: FoodItem) =>
          portions.some(({ foodId, unitNum }) => row.foodId === foodId && row.unitNum === unitNum)
        setRows(rows.value.filter((row) => !wasSent(row)))
        void eatenFoods.prefetch()
      },
    },
    verb: '添加',
    receiptCheck: detectNewRow<Meal, FoodItem>({
      getRowsBefore: eatenFoods.getRowsBefore,
      fetchRows: (meal) => fetchEatenFoods(meal.day),
      // Compares only the food, because the server may combine two portions of it into one row with another weight.
      matches: ({ foodId }, { portions }) => portions.some((portion) => String(portion.foodId) === String(foodId)),
    }),
    async send({ day: addTime, portions }, signal) {
      const closeLoadingOverlay = showLoadingOverlay()
      try {
        await selectFood(
          {
            foodIds: portions.map(({ foodId }) => foodId).join(','),
            foodWeight: portions.map(({ unitNum }) => unitNum).join(','),
            addTime,
            source: promoteId ? SHARED_LINK_SOURCE : source,
          },
          { signal },
        )
      } finally {
        closeLoadingOverlay()
      }
    },
    // `removeSent` has already removed what has arrived, so the cart contains only the rest.
    getUnsentPart: toMeal,
    lockAfterSuccess: true,
    onSuccess: () => runLater(0, goBackOrHome),
  })

  async function submit() {
    const meal = toMeal()
    if (meal) await submitMeal(meal)
  }

  return {
    rows,
    isSheetOpen,
    add,
    remove: (food: FoodItem) => setRows(removeFromCart(rows.value, food)),
    clear,
    submit,
  }
}

const getAttemptKey = (day: number) => `foods:${day}`

/** The rows of the cart, stored on the phone for each day. If the page is open at midnight, they move to the new day. */
function useStoredRows(day: Ref<number>): Ref<FoodItem[]> {
  const storedDay = ref(day.value)
  const { value: rows, clear } = useDraft(
    () => `cart:${storedDay.value}`,
    (): FoodItem[] => [],
  )
  watch(day, (newDay, previousDay) => {
    const movedRows = rows.value
    clear()
    storedDay.value = newDay
    rows.value = movedRows

    // A submission that isn't confirmed yet moves as well. It still contains the day for which it was sent.
    const previousAttempts = createAttemptStore(getAttemptKey(previousDay))
    const attempt = previousAttempts.get()
    if (attempt) createAttemptStore(getAttemptKey(newDay)).set(attempt)
    previousAttempts.clear()
  })
  return rows
}

/** Loads all foods that the user has eaten on a day. */
async function fetchEatenFoods(flagDate: number): Promise<FoodItem[]> {
  const foods: FoodItem[] = []
  for (let currentPage = 1; ; currentPage++) {
    const response = await foodHomePageList({ currentPage, pageSize: PAGE_SIZE, flagDate })
    const page = toList(response)
    if (isRepeatedPage(page, foods.slice(-PAGE_SIZE))) return foods
    foods.push(...page)
    if (page.length < PAGE_SIZE) return foods
  }
}
