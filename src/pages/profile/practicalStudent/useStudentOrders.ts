import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import type { STUDENT_ORDER_STATUS, StudentOrderRow } from '@/apis/records/studentOrders'
import { loadStrategies, loadStudentOrders } from '@/apis/ticketSales'
import { usePagedList, useRequest } from '@/composables'
import { STUDENT_ORDER_LABELS } from '@/features/tickets/students'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers/classes'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'

/** The option of a filter that shows everything. */
const ALL = { value: 0, label: '全部' }

/** The values of `memberStatus`, which says whether the student's account still exists. */
const MEMBER_STATUS = { DELETED: 0, ACTIVE: 1 }

export const STATUS_TABS = [
  ALL,
  ...Object.entries(STUDENT_ORDER_LABELS).map(([status, tag]) => ({ value: Number(status), label: tag!.label })),
]

/** The orders of the students who have bought a class through the user, who is a salesperson. */
export function useStudentOrders() {
  /** 0 for all classes. */
  const classId = shallowRef(ALL.value)
  /** 0 for the orders of all statuses. */
  const status = shallowRef<CodeOf<typeof STUDENT_ORDER_STATUS>>(ALL.value)
  /** A name or a phone number. */
  const searchQuery = shallowRef('')
  const orderCount = shallowRef(0)

  // The server calls a class a strategy.
  const classesRequest = useRequest(() => loadStrategies())
  const classOptions = computed(() => {
    const classes = toList(classesRequest.data.value?.strategyList)
    return [ALL, ...classes.map(({ strategyId, strategyName }) => ({ value: strategyId, label: strategyName }))]
  })

  const orders = usePagedList({
    size: 20,
    getKey: ({ orderId }: StudentOrderRow) => orderId,
    // For all orders, the server expects an empty status and no class.
    getFilter: () => ({
      phone: searchQuery.value, // The server also looks for names.
      status: status.value || '',
      strategyId: classId.value || undefined,
    }),
    async load({ page, size, filter, isLatest }) {
      const response = requireData(await loadStudentOrders({ ...filter, pageNumber: page, pageSize: size }))
      if (isLatest()) orderCount.value = response.totalCount ?? 0
      // The filter for classes has no retry button of its own, so it is loaded again along with the orders.
      if (classesRequest.errorMessage.value) void classesRequest.reload()
      return { rows: response.studentList }
    },
  })

  /** Shows the orders for the selected class and status. */
  const applyFilters = () => orders.reload({ clear: true, scrollToTop: true })

  /** Looks through the orders of all statuses. The user can then select a status to narrow the results. */
  function search() {
    if (searchQuery.value) status.value = ALL.value
    void applyFilters()
  }

  // The page of a student may have found out that the student's account has been deleted.
  onShow(() => {
    const deletedOrderId = Number(deletedStudentOrderId.get())
    const isInList = orders.rows.value.some(({ orderId }) => orderId === deletedOrderId)
    if (!isInList) return // The list may still be loading. The id then stays stored until the page is shown again.
    orders.updateRow(deletedOrderId, { memberStatus: MEMBER_STATUS.DELETED })
    deletedStudentOrderId.remove()
  })

  function openStudent({ orderId, memberStatus }: StudentOrderRow) {
    if (memberStatus === MEMBER_STATUS.ACTIVE) void push('pages/profile/studentList/StudentList', { orderId })
    else toast('该用户已注销')
  }

  return { classOptions, classId, status, searchQuery, orderCount, orders, applyFilters, search, openStudent }
}
