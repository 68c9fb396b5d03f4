/*
 * Keeps tapped ids in `marks`, but decides and navigates by `marked`, which leaves out ids the
 * list no longer holds.
 */
import { computed, shallowRef } from 'vue'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { ROUTES } from '../routes'

const PAIR = 2

/** Picking two of a list's checks to compare. `ids` are the list's, in its order. */
export function useComparePair(ids: () => number[]) {
  const comparing = shallowRef(false)
  const marks = shallowRef<number[]>([])
  // Follows list order, not tap order: with ids 5, 8, 9, tapping 9 then 5 gives 5, 9.
  const marked = computed(() => ids().filter((id) => marks.value.includes(id)))
  const complete = computed(() => marked.value.length === PAIR)

  function setComparing(on: boolean) {
    marks.value = []
    comparing.value = on
  }
  onShow(() => setComparing(false))

  function toggle(id: number) {
    // Rebuilding from `marked` also drops stale marks, which could otherwise reappear as a third
    // choice.
    if (marked.value.includes(id)) marks.value = marked.value.filter((other) => other !== id)
    else if (complete.value) toast('最多选择两个自检表对比')
    else marks.value = [...marked.value, id]
  }

  function compare() {
    if (complete.value) void push(ROUTES.comparison, { id: marked.value.join(',') })
  }

  return { comparing, marked, complete, setComparing, toggle, compare }
}
