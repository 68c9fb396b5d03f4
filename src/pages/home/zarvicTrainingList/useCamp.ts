import { ref, watch } from 'vue'
import { getZarvicCourseList } from '@/apis/camps'
import { RequestError } from '@/apis/http'
import { CAMP_ERROR } from '@/apis/records/camps'
import { usePageTimeout, useRequest, type RequestState } from '@/composables'
import { getSharer, useLeaveCamp } from '@/features/lessons/camps'
import { onReturn, usePage, type Query } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { retryCampLessonReport } from '@/services/campLessons'
import { setPromoter } from '@/services/promotion'
import { currentCampId } from '@/store/currentClass'

const MAX_AUTOMATIC_RELOADS = 3

export type Camp = ReturnType<typeof useCamp>

/**
 * The state of the page of a training camp. Loads the camp with its lessons, and stores it as the one that the user has
 * opened last. If the server says that the lessons have changed, they are loaded again. If the camp is closed, the page
 * closes. The server calls a camp "training" or "zarvic".
 */
export function useCamp() {
  const { query } = usePage()
  const leaveCamp = useLeaveCamp()
  // Every link should have an id. Without one, the server rejects the request, and the page shows why.
  const campId = query.id || '0'
  currentCampId.set(campId)
  setPromoter(query.promoteId)

  const request = useRequest(async () => {
    // An unreported lesson would keep the next one locked. If the report fails again, the list is loaded nevertheless.
    await retryCampLessonReport()
    return getZarvicCourseList({ trainingId: campId, ...getInvitationFields(query) })
  })
  onReturn(() => {
    // The user may have opened another camp meanwhile.
    currentCampId.set(campId)
    return request.reload()
  })

  const { isOutdated, reloadChangedLessons } = useChangedLessons(request)

  /**
   * Leaves a closed camp, and reloads lessons that have changed on the server. Ignores all other errors. The page also
   * calls this if the server rejects a tap on a lesson.
   */
  function handleCampError(error: unknown) {
    const code = error instanceof RequestError ? error.code : undefined
    if (code === CAMP_ERROR.CLOSED) leaveCamp()
    else if (code === CAMP_ERROR.LESSON_CHANGED || code === CAMP_ERROR.STAGE_CHANGED) reloadChangedLessons()
  }
  watch(request.error, handleCampError)

  return { campId, request, isOutdated, handleCampError }
}

/**
 * Returns the fields that count this user as a helper of the friend who has shared the link to this page. `stageId` is
 * the stage that the friend wants to unlock.
 */
function getInvitationFields(query: Query) {
  const sharer = getSharer(query)
  const hasStage = Number(query.stageId) > 0
  return {
    shareId: sharer?.id,
    shareState: sharer?.state,
    stageId: hasStage ? query.stageId : undefined,
  }
}

/** Reloads lessons that have changed on the server. After several failures, the user has to try again. */
function useChangedLessons({ data, reload }: RequestState<unknown>) {
  const runLater = usePageTimeout()
  /** The number of automatic reloads since the last one that succeeded. */
  let reloadCount = 0
  /** Whether the automatic reloads have failed. The page then shows a button to try again. */
  const isOutdated = ref(false)

  function reloadChangedLessons() {
    reloadCount++
    if (reloadCount <= MAX_AUTOMATIC_RELOADS) runLater(MESSAGE_READING_MS, reload)
    else isOutdated.value = true
  }
  watch(data, () => {
    reloadCount = 0
    isOutdated.value = false
  })

  return { isOutdated, reloadChangedLessons }
}
