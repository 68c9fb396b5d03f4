import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { getZarvicCourseList } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { usePageTimeout, useRequest } from '@/composables'
import { getSharer, useLeaveCamp } from '@/features/lessons/camps'
import { onReturn, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { retryCampLessonReport } from '@/services/campLessons'
import { setPromoteId } from '@/services/promotion'
import { currentCampId } from '@/store/currentClass'

const MAX_AUTOMATIC_RELOADS = 3

/**
 * The state of the page of a training camp. Loads the camp with its lessons, and stores it as the one that the user has
 * opened last. If the server says that the lessons have changed, they are loaded again. If the camp is closed, the page
 * closes.
 */
export function useCamp() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const leaveCamp = useLeaveCamp()
  // Every link should have an id. Without one, the server rejects the request, and the page shows why.
  const campId = query.id || '0'
  currentCampId.set(campId)
  setPromoteId(query.promoteId)

  const request = useRequest(async () => {
    // An unreported lesson would keep the next one locked.
    await retryCampLessonReport()
    return getZarvicCourseList({ trainingId: campId, ...getInvitationFields() })
  })

  /**
   * If a friend has shared the link to this page, these fields tell the server to count this user as a helper of the
   * friend. `stageId` is the stage that the friend wants to unlock.
   */
  function getInvitationFields() {
    const sharer = getSharer(query)
    const hasStage = Number(query.stageId) > 0
    return {
      shareId: sharer?.id,
      shareState: sharer?.state,
      stageId: hasStage ? query.stageId : undefined,
    }
  }

  onReturn(() => {
    // The user may have opened another camp meanwhile.
    currentCampId.set(campId)
    return request.reload()
  })

  /** How often the lessons were requested again since they were last loaded. */
  let reloadCount = 0
  /**
   * Whether the lessons on screen have changed on the server, and couldn't be loaded again. The page then shows a
   * button to try once more.
   */
  const isOutdated = ref(false)

  /**
   * Reacts to errors that concern the whole camp. The page also calls this if the server rejects a tap on a lesson. All
   * other errors are ignored.
   */
  function handleCampError(error: unknown) {
    const code = error instanceof RequestError ? error.code : undefined
    if (code === CAMP_ERROR.CLOSED) leaveCamp()
    else if (code === CAMP_ERROR.LESSON_CHANGED || code === CAMP_ERROR.STAGE_CHANGED) reloadChangedLessons()
  }
  function reloadChangedLessons() {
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
