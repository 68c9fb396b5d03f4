import { MESSAGE_READING_MS } from '@/platform/feedback'
import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { getZarvicCourseList } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { usePageTimeout, useRequest } from '@/composables'
import { getSharer, useLeaveCamp } from '@/features/lessons/camps'
import { onReturn, usePage } from '@/navigation'
import { retryCampLessonReport } from '@/services/campLessons'
import { setPromoteId } from '@/services/promotion'
import { currentCampId } from '@/store/currentClass'

const MAX_AUTOMATIC_RELOADS = 3

/** Loads a training camp with its lessons. */
export function useCamp() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const leaveCamp = useLeaveCamp()
  const campId = query.id || '0'
  currentCampId.set(campId)
  setPromoteId(query.promoteId)

  const request = useRequest(async () => {
    // An unreported lesson would keep the next one locked.
    await retryCampLessonReport()
    return getZarvicCourseList({ trainingId: campId, ...getInvitationFields() })
  })

  /** If a friend's link has opened the page, these fields tell the server to count this user as a helper of the friend. */
  function getInvitationFields() {
    const sharer = getSharer(query)
    return {
      ...(sharer && { shareId: sharer.id, shareState: sharer.state }),
      ...(Number(query.stageId) > 0 && { stageId: query.stageId }),
    }
  }

  onReturn(() => {
    // The user may have opened another camp meanwhile.
    currentCampId.set(campId)
    return request.reload()
  })

  let reloadCount = 0
  /** The lessons on screen have changed on the server, and reloading hasn't helped. The user can try again later. */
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

  return { campId, request, isOutdated, handleCampError }
}

export type Camp = ReturnType<typeof useCamp>
