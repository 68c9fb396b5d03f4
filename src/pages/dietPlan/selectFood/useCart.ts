import { ref } from 'vue'
import { foodHomePageList, selectFood } from '@/apis/activity'
import type { FoodItem } from '@/apis/records/diet'
import { earlyRows, newAmong, useAction, useCover, useDraft, useHandIn, useLater } from '@/habits'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { listOf } from '@/utils/lists'
import { weighed, without, withRow } from './cart'

const SHARED_LINK = 2

/** What the server keeps of a row. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
const isAmong = (portions: Portion[]) => (food: Portion) =>
  portions.some(({ foodId, unitNum }) => food.foodId === foodId && food.unitNum === unitNum)

const PAGE_SIZE = 30

/** All foods of a day. They have no ids, and the same one may have been eaten twice. */
async function eatenOn(flagDate: string): Promise<FoodItem[]> {
  const all: FoodItem[] = []
  for (let currentPage = 1; ; currentPage++) {
    const found = listOf(await foodHomePageList({ currentPage, pageSize: PAGE_SIZE, flagDate }))
    all.push(...found)
    if (found.length < PAGE_SIZE) return all
  }
}

export function useCart() {
  const { time, source = 1, promoteId } = usePage().query
  const cover = useCover()
  const later = useLater()
  const { value: rows } = useDraft(
    () => `cart:${time}`,
    (): FoodItem[] => [],
  )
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

  const leave = () => later(0, goOn)
  // No page takes a food off a day again, so it must not get there twice.
  const earlier = earlyRows(() => eatenOn(time))
  void earlier.look()
  const send = useHandIn({
    box: {
      name: () => `foods:${time}`,
      empty(sent) {
        const isSent = isAmong(sent)
        keep(rows.value.filter((row) => !isSent(row)))
      },
    },
    ...newAmong<Portion[], FoodItem>({
      shown: earlier.shown,
      fetch: () => eatenOn(time),
      is: (food, sent) => isAmong(sent)(food),
    }),
    async send(portions, signal) {
      const uncover = cover()
      try {
        await selectFood(
          {
            foodIds: portions.map(({ foodId }) => foodId).join(','),
            foodWeight: portions.map(({ unitNum }) => unitNum).join(','),
            addTime: time,
            source: promoteId ? SHARED_LINK : source,
          },
          { signal },
        )
      } finally {
        uncover()
      }
    },
    untilGone: true,
    done: leave,
  })
  async function record() {
    if (!rows.value.length) return
    await send.look() // what has arrived leaves the cart, and what was added since goes out without it
    if (rows.value.length) await send(rows.value.map(({ foodId, unitNum }) => ({ foodId, unitNum })))
    else leave()
  }

  return { rows, shown, put, remove: (row: FoodItem) => keep(without(rows.value, row)), clear, record }
}
export type Cart = ReturnType<typeof useCart>
