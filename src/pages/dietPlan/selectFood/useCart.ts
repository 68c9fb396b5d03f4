import { ref, shallowRef } from 'vue'
import { selectFood } from '@/apis/activity'
import type { FoodItem } from '@/apis/records/diet'
import { useAction, useCover, useLater } from '@/habits'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { weighed, without, withRow } from './cart'

const SHARED_LINK = 2

export function useCart() {
  const { time, source = 1, promoteId } = usePage().query
  const cover = useCover()
  const later = useLater()
  const rows = shallowRef<FoodItem[]>([])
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

  // Covered: a food that was added meanwhile would be thrown away unsent.
  const record = useAction(async () => {
    if (!rows.value.length) return
    await selectFood({
      foodIds: rows.value.map(({ foodId }) => foodId).join(','),
      foodWeight: rows.value.map(({ unitNum }) => unitNum).join(','),
      addTime: time,
      source: promoteId ? SHARED_LINK : source,
    }).finally(cover())
    keep([])
    later(0, goOn)
  })

  return { rows, shown, put, remove: (row: FoodItem) => keep(without(rows.value, row)), clear, record }
}
export type Cart = ReturnType<typeof useCart>
