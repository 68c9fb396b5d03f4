import { ref, watch, type Ref } from 'vue'
import { foodHomePageList, selectFood } from '@/apis/activity'
import type { FoodItem } from '@/apis/records/diet'
import { earlyRows, newAmong, useAction, useCover, useDay, useDraft, useHandIn, useLater } from '@/habits'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { doubtAbout } from '@/services/attempts'
import { goOn } from '@/services/wayOut'
import { comesAgain, listOf } from '@/utils/lists'
import { weighed, without, withRow } from './cart'

const SHARED_LINK = 2

/** What the server keeps of a row. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
interface Meal {
  day: number
  portions: Portion[]
}
const isAmong = (portions: Portion[]) => (food: Portion) =>
  portions.some(({ foodId, unitNum }) => food.foodId === foodId && food.unitNum === unitNum)

const PAGE_SIZE = 30

/** All foods of a day. They have no ids, and the same one may have been eaten twice. */
async function eatenOn(flagDate: number): Promise<FoodItem[]> {
  const all: FoodItem[] = []
  for (let currentPage = 1; ; currentPage++) {
    const found = listOf(await foodHomePageList({ currentPage, pageSize: PAGE_SIZE, flagDate }))
    if (comesAgain(found, all.slice(-PAGE_SIZE))) return all
    all.push(...found)
    if (found.length < PAGE_SIZE) return all
  }
}

const boxOf = (day: number) => `foods:${day}`

/** The cart of a day, kept on the phone. What lies in it at midnight goes along, and so does the doubt about it. */
function useRows(day: Ref<number>): Ref<FoodItem[]> {
  const keptFor = ref(day.value)
  const { value: rows, clear } = useDraft(
    () => `cart:${keptFor.value}`,
    (): FoodItem[] => [],
  )
  watch(day, (now, before) => {
    const carried = rows.value
    clear()
    keptFor.value = now
    rows.value = carried
    const doubt = doubtAbout(boxOf(before))
    const attempt = doubt.get()
    if (attempt) doubtAbout(boxOf(now)).set(attempt)
    doubt.clear()
  })
  return rows
}

export function useCart() {
  const { time, source = 1, promoteId } = usePage().query
  const cover = useCover()
  const later = useLater()
  const day = useDay(Number(time) || undefined)
  const rows = useRows(day)
  /** Its sheet is open. */
  const shown = ref(false)

  function keep(left: FoodItem[]) {
    rows.value = left
    if (!left.length) shown.value = false
  }

  /** Answers whether there was room. */
  function put(food: FoodItem, weight: number): boolean {
    const more = withRow(rows.value, weighed(food, weight))
    if (more) keep(more)
    else toast('单次添加已达上限，完成后可再次添加')
    return Boolean(more)
  }

  const clear = useAction(async () => {
    if (await showModal({ texts: '确定清空当前所选择的有食物吗', confirmText: '确认' })) keep([])
  })

  const chosen = (): Meal | undefined =>
    rows.value.length
      ? { day: day.value, portions: rows.value.map(({ foodId, unitNum }) => ({ foodId, unitNum })) }
      : undefined
  // No page takes a food off a day again, so it must not get there twice.
  const earlier = earlyRows(() => eatenOn(day.value))
  watch(day, earlier.look, { immediate: true })
  const send = useHandIn({
    box: {
      name: () => boxOf(day.value),
      empty({ portions }) {
        const isSent = isAmong(portions)
        keep(rows.value.filter((row) => !isSent(row)))
        void earlier.look()
      },
    },
    verb: '添加',
    ...newAmong<Meal, FoodItem>({
      shown: earlier.shown,
      fetch: (meal) => eatenOn(meal.day),
      // Two helpings of the same food may stand there as one.
      is: ({ foodId }, { portions }) => portions.some((portion) => String(portion.foodId) === String(foodId)),
    }),
    async send({ day: addTime, portions }, signal) {
      const uncover = cover()
      try {
        await selectFood(
          {
            foodIds: portions.map(({ foodId }) => foodId).join(','),
            foodWeight: portions.map(({ unitNum }) => unitNum).join(','),
            addTime,
            source: promoteId ? SHARED_LINK : source,
          },
          { signal },
        )
      } finally {
        uncover()
      }
    },
    remains: chosen, // what has arrived has left the cart by then
    untilGone: true,
    done: () => later(0, goOn),
  })
  async function record() {
    const meal = chosen()
    if (meal) await send(meal)
  }

  return { rows, shown, put, remove: (row: FoodItem) => keep(without(rows.value, row)), clear, record }
}
export type Cart = ReturnType<typeof useCart>
