import { computed, shallowRef, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { signUpActivityList, studentDetail } from '@/apis/tickets'
import { usePageTimeout, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

export type StudentState = ReturnType<typeof useStudent>

/** Loads the order of a student with its tickets, and the activities for which the student can be signed up. */
export function useStudent() {
  const { orderId = '' } = usePage().query
  const runLater = usePageTimeout()

  const studentRequest = useRequest(() => studentDetail({ orderId }))
  watch(studentRequest.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_READING_MS, goBackOrHome)
  })
  const activitiesRequest = useRequest(() => signUpActivityList({ orderId }))
  const activities = computed(() => activitiesRequest.data.value?.activityList ?? [])

  /** A ticket has been changed, and the page doesn't show that yet. Meanwhile, the buttons of all tickets are off. */
  const isOutdated = shallowRef(false)
  async function reload() {
    await Promise.all([studentRequest.reload(), activitiesRequest.reload()])
    isOutdated.value = false
  }
  onReturn(reload)

  return { orderId, studentRequest, activitiesRequest, activities, isOutdated, reload }
}
