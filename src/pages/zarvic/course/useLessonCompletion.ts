import { computed, ref } from 'vue'
import type { PlaybackReport } from '@/apis/records/programme'
import { useAction } from '@/composables'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { toast } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { COMPLETED_TEXTS, getLessonTexts, type LessonKind } from './lessonTexts'
import { useCompletionSaving } from './useCompletionSaving'
import { useListeningReports } from './useListeningReports'

/**
 * Decides when the student has completed a lesson. For a recording, the server decides whether the student has listened
 * long enough. A video has to be watched to its end, and a text has to be read to its end.
 */
export function useLessonCompletion(scope: ZarvicRouteScope, getKind: () => LessonKind, wasCompleted: boolean) {
  /**
   * Remembers a watched video until the server has saved the lesson, so that nobody has to watch it again after an
   * error.
   */
  const watchedVideo = createAttemptStore(`film:${scope.activityId}:${scope.contentId}`)
  const { isCompleted, saveError, encouragement, save } = useCompletionSaving(scope, wasCompleted, watchedVideo.clear)
  /** The student has watched the video or read the text to its end. For texts, `useReadingProgress` sets this. */
  const hasReachedEnd = ref(false)

  const isListeningLesson = () => getKind() === 'listening'
  const listening = useListeningReports(scope, save)
  function reportPlayback(state: PlaybackReport, position: number) {
    if (isListeningLesson() && !isCompleted.value) void listening.report(state, position)
  }

  /** Sends the report about the watched video again. Set if the server may not have received it. */
  let retryVideoReport: (() => Promise<void>) | undefined
  const video = {
    /** The student has watched the video on an earlier visit, but the server may not have saved the lesson. */
    wasWatched: !wasCompleted && watchedVideo.get() !== undefined,
    onEnded() {
      // Only the existence of this entry matters, but every entry of such a store has a content and a time.
      if (!isCompleted.value) watchedVideo.set({ content: 'watched', sentAt: Date.now() })
    },
    /** The server knows that the student has watched the video. */
    onReported() {
      retryVideoReport = undefined
      hasReachedEnd.value = true
      void save('播放已完成，学习进度暂未同步，请点击重试。')
    },
    onReportFailed(retry: () => Promise<void>) {
      if (isCompleted.value) return
      retryVideoReport = retry
      hasReachedEnd.value = true
      saveError.value = '播放已完成，播放记录暂未保存，请点击重试。'
    },
  }

  const canRetry = computed(() => {
    const isOver = isListeningLesson() ? listening.hasEnded.value : hasReachedEnd.value
    return isOver && saveError.value !== ''
  })
  const canComplete = computed(() => {
    if (isCompleted.value) return false
    switch (getKind()) {
      case 'listening':
        return true // If it's too early, the tap explains what is missing.
      case 'video':
        return canRetry.value // At the end of the video, the lesson is completed without a tap.
      default:
        return hasReachedEnd.value
    }
  })
  const texts = computed(() => {
    if (isCompleted.value) return COMPLETED_TEXTS
    const isFinished = isListeningLesson() ? listening.hasListenedEnough.value : hasReachedEnd.value
    const lessonTexts = getLessonTexts(getKind(), isFinished, canRetry.value)
    return { ...lessonTexts, hint: listening.errorMessage.value || lessonTexts.hint }
  })

  /** For the button below the lesson. */
  const complete = useAction(async () => {
    if (retryVideoReport) {
      saveError.value = ''
      await retryVideoReport()
    } else if (isListeningLesson() && !listening.hasListenedEnough.value) {
      // The last report may have been lost. If the server accepts it now, the lesson is saved as well.
      if (listening.hasEnded.value) await listening.report('ENDED')
      if (!listening.hasListenedEnough.value) toast('请完成本节课程学习后再提交')
    } else {
      await save()
    }
  })

  return {
    isCompleted,
    hasReachedEnd,
    texts,
    canComplete,
    complete,
    isSaving: save.isRunning,
    saveError,
    encouragement,
    reportPlayback,
    video,
  }
}
