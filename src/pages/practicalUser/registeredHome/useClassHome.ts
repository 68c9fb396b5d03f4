import { shallowRef, watch } from 'vue'
import { required } from '@/apis/http'
import { getPracticeMainList } from '@/apis/practice'
import { idOf } from '@/features/programme/values'
import { useAction, useRecord } from '@/habits'
import { onShow, replace, topPage, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { listOf } from '@/utils/lists'
import { resolveZarvicEntry } from './entry'

/** The current run's home, unless the programme teaches it: then the programme's home takes this page's place. */
export function useClassHome() {
  const page = usePage()
  const { query } = page
  if (idOf(query.activityId)) storage.set('activityId', query.activityId)
  const currentRun = () => idOf(storage.get('activityId')) || idOf(query.activityId)
  const activityId = shallowRef(currentRun())

  const home = useRecord(
    async () => {
      const found = required(await getPracticeMainList({ activiteId: activityId.value, type: 0, version: 2 }))
      return { ...found, todayList: listOf(found.todayList) }
    },
    { now: false, daily: true },
  )
  watch(home.data, (found) => {
    const studentId = found?.studentInfo?.studentId
    if (studentId) storage.set('studentId', studentId)
  })

  const enter = useAction(async () => {
    if (currentRun() !== activityId.value) home.forget()
    activityId.value = currentRun()
    const owner = await resolveZarvicEntry(activityId.value, query.strategyId)
    if (topPage.value !== page) return
    if (owner === 'programme') await replace('pages/zarvic/home/Index', { activityId: activityId.value })
    else if (activityId.value) void home.reload()
  })
  onShow(enter)

  return { activityId, home }
}
