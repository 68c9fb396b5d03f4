import { computed, shallowRef } from 'vue'
import { required } from '@/apis/http'
import { strategyList, studentFromList } from '@/apis/practice'
import type { StudentOrderRow } from '@/apis/records/tickets'
import { GONE_ORDER, ORDER_STATES } from '@/features/tickets/students'
import { usePaged, useRecord } from '@/habits'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'

const ALL = { value: 0, label: '全部' }
const ACTIVE = 1
export const TABS = [
  ALL,
  ...Object.entries(ORDER_STATES).map(([status, state]) => ({ value: Number(status), label: state!.label })),
]

/** The people who bought through a member of staff. */
export function useStudents() {
  const strategyId = shallowRef(ALL.value)
  const status = shallowRef(ALL.value)
  const word = shallowRef('')
  const total = shallowRef(0)

  const known = useRecord(() => strategyList())
  const strategies = computed(() => [
    ALL,
    ...(known.data.value?.strategyList ?? []).map((one) => ({ value: one.strategyId, label: one.strategyName })),
  ])

  const list = usePaged({
    size: 20,
    key: ({ orderId }: StudentOrderRow) => orderId,
    filter: () => ({ phone: word.value, status: status.value || '', strategyId: strategyId.value || undefined }),
    async load({ page, size, filter, isLatest }) {
      const found = required(await studentFromList({ ...filter, pageNumber: page, pageSize: size }))
      if (isLatest()) total.value = found.totalCount ?? 0
      if (known.failed.value) void known.reload()
      return { rows: found.studentList }
    },
  })
  const restart = () => list.reload({ clear: true, toTop: true })

  onShow(() => {
    const gone = Number(storage.get(GONE_ORDER))
    if (!list.rows.value.some(({ orderId }) => orderId === gone)) return
    list.update(gone, { memberStatus: 0 })
    storage.remove(GONE_ORDER)
  })

  return {
    strategies,
    strategyId,
    status,
    word,
    total,
    list,
    restart,
    search() {
      if (word.value) status.value = ALL.value
      void restart()
    },
    open: ({ orderId, memberStatus }: StudentOrderRow) =>
      memberStatus === ACTIVE ? push('pages/profile/studentList/StudentList', { orderId }) : toast('该用户已注销'),
  }
}
