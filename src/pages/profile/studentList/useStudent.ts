import { computed, shallowRef, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { signUpActivityList, studentDetail } from '@/apis/tickets'
import { usePageTimeout, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'

export type StudentState = ReturnType<typeof useStudent>

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

/** Loads the order of a student with its tickets, and the activities for which the student can be signed up. */
export function useStudent() {
  const { orderId = '' } = usePage().query
  const runLater = usePageTimeout()

  const studentRequest = useRequest(() => studentDetail({ orderId }))
  watch(studentRequest.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_MS, goBackOrHome)
  })
  const activitiesRequest = useRequest(() => signUpActivityList({ orderId }))
  const activities = computed(() => activitiesRequest.data.value?.activityList ?? [])

  /** A ticket has been changed, and the page doesn't show the change yet. So the buttons of all tickets are disabled. */
  const isOutdated = shallowRef(false)
  async function reload() {
    await Promise.all([studentRequest.reload(), activitiesRequest.reload()])
    isOutdated.value = false
  }
  onReturn(reload)

  return { orderId, studentRequest, activitiesRequest, activities, isOutdated, reload }
}
