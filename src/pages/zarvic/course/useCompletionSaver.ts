import { ref } from 'vue'
import { saveFullStudy, updateZarvicContentProgress } from '@/apis/programme'
import { useAction } from '@/composables'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

interface CompletionSaverOptions {
  /** Whether the student had already completed the lesson when the page was opened. */
  isInitiallyCompleted: boolean
  onSaved(): void
}

/** Saves on the server that the student has completed a lesson. */
export function useCompletionSaver(scope: ZarvicRouteScope, { isInitiallyCompleted, onSaved }: CompletionSaverOptions) {
  const isCompleted = ref(isInitiallyCompleted)
  /** Set if saving has failed. */
  const errorMessage = ref('')
  /** Praises the student. Empty until the lesson is saved. */
  const encouragement = ref('')

  /**
   * Saves the lesson as completed, unless it already is. Never rejects: if saving fails, the page shows
   * `failureMessage`. After a video, another text fits than the default.
   */
  const save = useAction(async (failureMessage: string = '学习进度未能保存，请保持网络畅通后重试。') => {
    if (isCompleted.value) return
    errorMessage.value = ''
    try {
      await sendCompletion(scope)
    } catch {
      errorMessage.value = failureMessage
      return
    }
    isCompleted.value = true
    onSaved()
    encouragement.value = pickCompletionEncouragement('course')
  })
  return { isCompleted, errorMessage, encouragement, save }
}

function sendCompletion(scope: ZarvicRouteScope) {
  const { resourceType, contentId, activityId, studentId, resourceId, scheduleId } = scope
  // Illustrated texts have an endpoint of their own.
  if (resourceType === 'IMG_TEXT') {
    return updateZarvicContentProgress(contentId, { activityId, completionStatus: 'COMPLETED' })
  }
  return saveFullStudy({
    studentId,
    activiteId: activityId, // the server's spelling
    fullStudy: 1, // The student has studied the whole lesson.
    courseId: resourceId,
    zarvicContentId: contentId,
    scheduleId: scheduleId || undefined, // The id is 0 if the link has none.
  })
}
