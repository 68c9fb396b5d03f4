import { computed, ref } from 'vue'
import { saveFullStudy, updateZarvicContentProgress } from '@/apis/practice'
import type { PlaybackState } from '@/apis/records/programme'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { COMPLETED_TEXTS, getLessonTexts, type LessonKind } from './lessonTexts'
import { useListeningReports } from './useListeningReports'

/** Decides when a lesson is completed, and saves that on the server. */
export function useLessonCompletion(scope: ZarvicRouteScope, getKind: () => LessonKind, wasCompleted: boolean) {
  const isCompleted = ref(wasCompleted)
  /** The student has read the text or watched the video to its end. */
  const isConsumed = ref(false)
  const saveError = ref('')
  const encouragement = ref('')
  /**
   * Remembers a watched video until the server has saved it, so that the student needn't watch it again after an error.
   */
  const watchedVideo = createAttemptStore(`film:${scope.activityId}:${scope.contentId}`)
  /** Set while the server may not know that the video was watched. */
  let retryVideoReport: (() => Promise<void>) | undefined

  const save = useAction(async (errorMessage: string = '学习进度未能保存，请保持网络畅通后重试。') => {
    if (isCompleted.value) return
    saveError.value = ''
    try {
      await saveCompletion(scope)
      isCompleted.value = true
      watchedVideo.clear()
      encouragement.value = pickCompletionEncouragement('course')
    } catch {
      saveError.value = errorMessage
    }
  })

  const listening = useListeningReports(scope, save)
  const isListeningLesson = () => getKind() === 'listening'
  const isFinished = computed(() => (isListeningLesson() ? listening.hasListenedEnough.value : isConsumed.value))
  const canRetry = computed(() => {
    const hasReachedEnd = isListeningLesson() ? listening.hasEnded.value : isConsumed.value
    return saveError.value !== '' && hasReachedEnd
  })
  const canComplete = computed(() => {
    if (isCompleted.value) return false
    if (isListeningLesson()) return true // If it's too early, the tap explains what is missing.
    return getKind() === 'video' ? canRetry.value : isConsumed.value
  })
  const texts = computed(() => {
    if (isCompleted.value) return COMPLETED_TEXTS
    const lessonTexts = getLessonTexts(getKind(), isFinished.value, canRetry.value)
    return { ...lessonTexts, hint: listening.errorMessage.value || lessonTexts.hint }
  })

  const complete = useAction(async () => {
    if (retryVideoReport) {
      saveError.value = ''
      return retryVideoReport()
    }
    if (!isListeningLesson() || listening.hasListenedEnough.value) return save()
    // The last report may have been lost. If the server accepts it now, the lesson is saved as well.
    if (listening.hasEnded.value) await listening.report('ENDED')
    if (!listening.hasListenedEnough.value) toast('请完成本节课程学习后再提交')
  })

  return {
    isCompleted,
    isConsumed,
    saveError,
    encouragement,
    complete,
    isSaving: save.isRunning,
    canComplete,
    texts,
    reportPlayback(state: PlaybackState, position: number) {
      if (isListeningLesson() && !isCompleted.value) void listening.report(state, position)
    },
    /** The student has watched the video on an earlier visit, but the server may not have saved it. */
    wasVideoWatched: !wasCompleted && Boolean(watchedVideo.get()),
    onVideoEnded() {
      if (!isCompleted.value) watchedVideo.set({ content: 'watched', sentAt: Date.now() })
    },
    /** The server knows that the video was watched. */
    onVideoReported() {
      retryVideoReport = undefined
      isConsumed.value = true
      void save('播放已完成，学习进度暂未同步，请点击重试。')
    },
    onVideoReportFailed(retry: () => Promise<void>) {
      if (isCompleted.value) return
      retryVideoReport = retry
      isConsumed.value = true
      saveError.value = '播放已完成，播放记录暂未保存，请点击重试。'
    },
  }
}

function saveCompletion(scope: ZarvicRouteScope) {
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
