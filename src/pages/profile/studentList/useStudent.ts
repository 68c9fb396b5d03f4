/*
 * Keeps two requests for the order in the page's query, one for the student and one for the
 * activities, and reloads them together, so that a ticket change or a return to the page refreshes
 * both.
 */
import { computed, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { signUpActivityList, studentDetail } from '@/apis/ticketSales'
import { usePageTimeout, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'

export type StudentState = ReturnType<typeof useStudent>

/** Loads the order of a student with its tickets, and the activities for which the student can be signed up. */
export function useStudent() {
  const { orderId = '' } = usePage().query
  const runLater = usePageTimeout()

  const studentRequest = useRequest(() => studentDetail({ orderId }))
  // Only a rejection closes the page, after a delay that leaves time to read a message. After
  // other errors the page stays open.
  watch(studentRequest.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_READING_MS, goBackOrHome)
  })
  const activitiesRequest = useRequest(() => signUpActivityList({ orderId }))
  const activities = computed(() => toList(activitiesRequest.data.value?.activityList))

  // `useTicketChanges` awaits this before it allows another change, so it must settle only after
  // both requests.
  const reload = () => Promise.all([studentRequest.reload(), activitiesRequest.reload()])
  onReturn(reload)

  return { orderId, studentRequest, activitiesRequest, activities, reload }
}
