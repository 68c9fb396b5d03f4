import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { CAMP_REFUSAL } from '@/apis/records/lessons'
import { getZarvicCourseList } from '@/apis/study'
import { READING_MS, rememberCamp, sharerOf, useCampExit } from '@/features/lessons/camps'
import { useLater, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { finishLateLesson } from '@/services/campLessons'
import { setPromoteId } from '@/services/promotion'

const MOST_RELOADS = 3

/** One camp, as far as the member has come in it. Opening it by a friend's invitation is what helps that friend. */
export function useCamp() {
  const { query } = usePage()
  const later = useLater()
  const leave = useCampExit()
  const trainingId = query.id || '0'
  const sharer = sharerOf(query)
  rememberCamp(trainingId)
  setPromoteId(query.promoteId)

  const record = useRecord(async () => {
    await finishLateLesson()
    return getZarvicCourseList({
      trainingId,
      ...(sharer && { shareId: sharer.id, shareState: sharer.state }),
      ...(Number(query.stageId) > 0 && { stageId: query.stageId }),
    })
  })
  onReturn(() => {
    rememberCamp(trainingId)
    return record.reload()
  })

  let reloads = 0
  /** The server keeps saying that the list is out of date: the next try is the member's. */
  const givenUp = ref(false)
  function heed(failure: unknown) {
    const code = failure instanceof RequestError ? failure.code : undefined
    if (code === CAMP_REFUSAL.CLOSED) leave()
    if (code !== CAMP_REFUSAL.LESSON_CHANGED && code !== CAMP_REFUSAL.STAGE_CHANGED) return
    if (reloads++ < MOST_RELOADS) later(READING_MS, record.reload)
    else givenUp.value = true
  }
  watch(record.failure, heed)
  watch(record.data, () => {
    reloads = 0
    givenUp.value = false
  })

  return { trainingId, record, givenUp, heed }
}
export type Camp = ReturnType<typeof useCamp>
