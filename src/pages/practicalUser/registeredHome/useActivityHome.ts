import { shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { useAction, useHasUserLeft, useRequest } from '@/composables'
import { loadActivityHome } from '@/features/practice/loadActivityHome'
import { parseId } from '@/features/programme/values'
import { onShow, replace, usePage } from '@/navigation'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import { resolveZarvicEntry as findHomePageType } from './resolveZarvicEntry'

/**
 * Loads the home page of the activity that the user has opened last, whenever the page is shown. An activity is one run
 * of a practical class. If it belongs to the class programme, the programme's home page replaces this one.
 */
export function useActivityHome() {
  const hasUserLeft = useHasUserLeft()
  const { query } = usePage()
  if (query.activityId && parseId(query.activityId)) currentActivityId.set(query.activityId)
  /**
   * Returns the id of the activity that the user has opened last, or 0 if there is none. Pages above this one may have
   * stored another id. The home tab removes the id, and then that of the query still counts.
   */
  const getLastOpenedId = () => parseId(currentActivityId.get()) || parseId(query.activityId)
  const activityId = shallowRef(getLastOpenedId())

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
    const lastOpenedId = getLastOpenedId()
    if (lastOpenedId !== activityId.value) request.reset()
    activityId.value = lastOpenedId

    const homePageType = await findHomePageType(lastOpenedId, query.strategyId)
    if (hasUserLeft()) return
    if (homePageType === 'programme') {
      await replace('pages/zarvic/home/Index', { activityId: lastOpenedId })
      return
    }
    if (lastOpenedId) void request.reload()
  })
  onShow(showCurrentActivity)

  return { activityId, request }
}
