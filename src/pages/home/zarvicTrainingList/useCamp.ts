import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { CAMP_ERROR } from '@/apis/records/lessons'
import { getZarvicCourseList } from '@/apis/study'
import { usePageTimeout, useRequest } from '@/composables'
import { getSharer, MESSAGE_READING_MS, useLeaveCamp } from '@/features/lessons/camps'
import { onReturn, usePage } from '@/navigation'
import { retryCampLessonReport } from '@/services/campLessons'
import { setPromoteId } from '@/services/promotion'
import { currentCampId } from '@/store/currentClass'

const MAX_AUTOMATIC_RELOADS = 3

/**
 * Loads a training camp with its lessons. If a friend has shared the link, this request counts as help for that friend.
 */
export function useCamp() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const leaveCamp = useLeaveCamp()
  const trainingId = query.id || '0'
  const sharer = getSharer(query)
  currentCampId.set(trainingId)
  setPromoteId(query.promoteId)

  const request = useRequest(async () => {
    await retryCampLessonReport()
    return getZarvicCourseList({
      trainingId,
      ...(sharer && { shareId: sharer.id, shareState: sharer.state }),
      ...(Number(query.stageId) > 0 && { stageId: query.stageId }),
    })
  })
  onReturn(() => {
    currentCampId.set(trainingId)
    return request.reload()
  })

  let reloadCount = 0
  /** Reloading hasn't helped, so the user can try it later. */
  const isOutdated = ref(false)

  /** Reacts to errors that concern the whole camp: it is closed, or its lessons have changed. */
  function handleCampError(error: unknown) {
    const code = error instanceof RequestError ? error.code : undefined
    if (code === CAMP_ERROR.CLOSED) leaveCamp()
    const hasListChanged = code === CAMP_ERROR.LESSON_CHANGED || code === CAMP_ERROR.STAGE_CHANGED
    if (!hasListChanged) return
    reloadCount++
    if (reloadCount <= MAX_AUTOMATIC_RELOADS) runLater(MESSAGE_READING_MS, request.reload)
    else isOutdated.value = true
  }
  watch(request.error, handleCampError)
  watch(request.data, () => {
    reloadCount = 0
    isOutdated.value = false
  })

  return { trainingId, request, isOutdated, handleCampError }
}

export type Camp = ReturnType<typeof useCamp>
