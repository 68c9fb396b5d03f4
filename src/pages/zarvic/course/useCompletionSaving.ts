import { ref } from 'vue'
import { saveFullStudy, updateZarvicContentProgress } from '@/apis/programme'
import { useAction } from '@/composables'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** Saves on the server that the student has completed a lesson. `onSaved` runs after that. */
export function useCompletionSaving(scope: ZarvicRouteScope, wasCompleted: boolean, onSaved: () => void) {
  const isCompleted = ref(wasCompleted)
  /** `useLessonCompletion` also sets this, if the report about a watched video fails. */
  const saveError = ref('')
  /** Praises the student. Empty until the lesson is saved. */
  const encouragement = ref('')

  const save = useAction(async (errorMessage: string = '学习进度未能保存，请保持网络畅通后重试。') => {
    if (isCompleted.value) return
    saveError.value = ''
    try {
      await sendCompletion(scope)
      isCompleted.value = true
      onSaved()
      encouragement.value = pickCompletionEncouragement('course')
    } catch {
      saveError.value = errorMessage
    }
  })
  return { isCompleted, saveError, encouragement, save }
}
export type CompletionSaving = ReturnType<typeof useCompletionSaving>

function sendCompletion(scope: ZarvicRouteScope) {
  const { resourceType, contentId, activityId, studentId, resourceId, scheduleId } = scope
  if (resourceType === 'IMG_TEXT') {
    return updateZarvicContentProgress(contentId, { activityId, completionStatus: 'COMPLETED' })
  }
  return saveFullStudy({
    studentId,
    activiteId: activityId,
    fullStudy: 1,
    courseId: resourceId,
    zarvicContentId: contentId,
    scheduleId: scheduleId || undefined,
  })
}
