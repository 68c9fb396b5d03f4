import { shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getPracticeMainList } from '@/apis/practice'
import { useAction, useRequest } from '@/composables'
import { parseId } from '@/features/programme/values'
import { onShow, replace, topPage, usePage } from '@/navigation'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import { resolveZarvicEntry } from './entry'

/**
 * Loads the home page of the class that the user has opened last, whenever the page is shown. If that class belongs to the
 * class programme, the programme's home page replaces this one.
 */
export function useClassHome() {
  const page = usePage()
  const { query } = page
  if (query.activityId && parseId(query.activityId)) currentActivityId.set(query.activityId)
  /** Other pages change the stored activity when the user opens another class. */
  const getCurrentActivityId = () => parseId(currentActivityId.get()) || parseId(query.activityId)
  const activityId = shallowRef(getCurrentActivityId())

  const request = useRequest(
    async () => {
      const home = requireData(await getPracticeMainList({ activiteId: activityId.value, type: 0, version: 2 }))
      return { ...home, todayList: toList(home.todayList) }
    },
    { immediate: false, reloadAtMidnight: true },
  )
  watch(request.data, (home) => {
    const studentId = home?.studentInfo?.studentId
    if (studentId) currentStudentId.set(studentId)
  })

  const loadHome = useAction(async () => {
    const currentActivityId = getCurrentActivityId()
    if (currentActivityId !== activityId.value) request.reset()
    activityId.value = currentActivityId

    const entry = await resolveZarvicEntry(activityId.value, query.strategyId)
    const hasLeftPage = topPage.value !== page
    if (hasLeftPage) return
    if (entry === 'programme') await replace('pages/zarvic/home/Index', { activityId: activityId.value })
    else if (activityId.value) void request.reload()
  })
  onShow(loadHome)

  return { activityId, request }
}
