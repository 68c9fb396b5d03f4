import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import type { StudentOrderRow } from '@/apis/records/studentOrders'
import { strategyList, studentFromList } from '@/apis/tickets'
import { usePagedList, useRequest } from '@/composables'
import { STUDENT_ORDER_LABELS } from '@/features/tickets/students'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers/classes'

/** The option of a filter that shows everything. */
const ALL = { value: 0, label: '全部' }
/** `memberStatus`: whether the student has deleted their account. */
const MEMBER_STATUS = { DELETED: 0, ACTIVE: 1 }

export const STATUS_TABS = [
  ALL,
  ...Object.entries(STUDENT_ORDER_LABELS).map(([status, state]) => ({ value: Number(status), label: state!.label })),
]

/** The orders of the students who have bought a class through the user, who is a salesperson. */
export function useStudents() {
  /** The class. The server calls it a strategy. */
  const strategyId = shallowRef(ALL.value)
  /** One of `STUDENT_ORDER_STATUS`. */
  const status = shallowRef(ALL.value)
  /** A name or a phone number. */
  const searchText = shallowRef('')
  const orderCount = shallowRef(0)

  const strategiesRequest = useRequest(() => strategyList())
  const strategyOptions = computed(() => {
    const strategies = strategiesRequest.data.value?.strategyList ?? []
    return [ALL, ...strategies.map((strategy) => ({ value: strategy.strategyId, label: strategy.strategyName }))]
  })

  const orders = usePagedList({
    size: 20,
    getKey: ({ orderId }: StudentOrderRow) => orderId,
    // For the option `ALL`, the server expects no value.
    getFilter: () => ({
      phone: searchText.value,
      status: status.value || '',
      strategyId: strategyId.value || undefined,
    }),
    async load({ page, size, filter, isLatest }) {
      const response = requireData(await studentFromList({ ...filter, pageNumber: page, pageSize: size }))
      if (isLatest()) orderCount.value = response.totalCount ?? 0
      // The filter for classes has no retry button of its own.
      if (strategiesRequest.errorMessage.value) void strategiesRequest.reload()
      return { rows: response.studentList }
    },
  })
  const reloadFromTop = () => orders.reload({ clear: true, scrollToTop: true })

  /** A search looks through the orders of all statuses. */
  function search() {
    if (searchText.value) status.value = ALL.value
    void reloadFromTop()
  }

  // The page of a student may have found out that the student's account has been deleted.
  onShow(() => {
    const deletedOrderId = Number(deletedStudentOrderId.get())
    const isInList = orders.rows.value.some(({ orderId }) => orderId === deletedOrderId)
    if (!isInList) return
    orders.updateRow(deletedOrderId, { memberStatus: MEMBER_STATUS.DELETED })
    deletedStudentOrderId.remove()
  })

  function openStudent({ orderId, memberStatus }: StudentOrderRow) {
    if (memberStatus === MEMBER_STATUS.ACTIVE) void push('pages/profile/studentList/StudentList', { orderId })
    else toast('该用户已注销')
  }

  return { strategyOptions, strategyId, status, searchText, orderCount, orders, reloadFromTop, search, openStudent }
}
