import { shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { useAction, useRequest } from '@/composables'
import { loadActivityHome } from '@/features/practice/loadActivityHome'
import { parseId } from '@/features/programme/values'
import { onShow, replace, topPage, usePage } from '@/navigation'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import { resolveZarvicEntry } from './resolveZarvicEntry'

/**
 * A practical class is taught several times, and each time is an activity. Whenever the page is shown, this loads the
 * home page of the activity that the user has opened last. If the activity
 * belongs to the class programme, the programme's home page replaces this one.
 */
export function useActivityHome() {
  const page = usePage()
  const { query } = page
  if (query.activityId && parseId(query.activityId)) currentActivityId.set(query.activityId)
  /** Other pages change the stored id when the user opens another activity. */
  const getCurrentId = () => parseId(currentActivityId.get()) || parseId(query.activityId)
  /** 0 if the user hasn't opened an activity yet. */
  const activityId = shallowRef(getCurrentId())

  const request = useRequest(
    async () => {
      const home = requireData(await loadActivityHome(activityId.value))
      return { ...home, todayList: toList(home.todayList) }
    },
    // `showCurrentActivity` starts the first request, once it knows that the activity belongs to an ordinary class.
    { immediate: false, reloadAtMidnight: true },
  )
  watch(request.data, (home) => {
    const studentId = home?.studentInfo?.studentId
    if (studentId) currentStudentId.set(studentId)
  })

  const showCurrentActivity = useAction(async () => {
    const currentId = getCurrentId()
    if (currentId !== activityId.value) request.reset()
    activityId.value = currentId

    const entry = await resolveZarvicEntry(currentId, query.strategyId)
    const hasLeftPage = topPage.value !== page
    if (hasLeftPage) return
    if (entry === 'programme') await replace('pages/zarvic/home/Index', { activityId: currentId })
    else if (currentId) void request.reload()
  })
  onShow(showCurrentActivity)

  return { activityId, request }
}
