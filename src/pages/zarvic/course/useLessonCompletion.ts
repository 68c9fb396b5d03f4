import { computed, ref } from 'vue'
import type { PlaybackReport } from '@/apis/records/programme'
import { useAction } from '@/composables'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { toast } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { COMPLETED_TEXTS, getLessonTexts, type LessonKind } from './lessonTexts'
import { useCompletionSaver } from './useCompletionSaver'
import { useListeningReports } from './useListeningReports'

/**
 * Decides when the student has completed a lesson. For a recording, the server decides whether the student has listened
 * long enough. A video has to be watched to its end, and a text has to be read to its end.
 *
 * `getKind` may return another kind once the lesson has loaded. `isInitiallyCompleted` says whether the student had
 * already completed the lesson when the page was opened.
 */
export function useLessonCompletion(scope: ZarvicRouteScope, getKind: () => LessonKind, isInitiallyCompleted: boolean) {
  /**
   * Remembers a watched video until the server has saved the lesson, so that nobody has to watch it again after an
   * error. Phones have stored entries under this key, so it has to stay.
   */
  const watchedVideoStore = createAttemptStore(`film:${scope.activityId}:${scope.contentId}`)
  const { isCompleted, saveError, encouragement, save } = useCompletionSaver(scope, {
    isInitiallyCompleted,
    onSaved: watchedVideoStore.clear,
  })

  const isListeningLesson = () => getKind() === 'listening'
  const listening = useListeningReports(scope, save)
  function reportPlayback(state: PlaybackReport, position: number) {
    if (isListeningLesson() && !isCompleted.value) void listening.report(state, position)
  }

  /** The student has read the text to its end, or has watched the video and the app has tried to report it. */
  const hasReachedEnd = ref(false)
  function onTextEndReached() {
    hasReachedEnd.value = true
  }

  /** Sends the report about the watched video again. Set if the server may not have received it. */
  let retryVideoReport: (() => Promise<void>) | undefined
  const video = {
    /**
     * The student has watched the video on an earlier visit, but the server may not have saved the lesson. The page
     * then reports the video again.
     */
    wasWatched: !isInitiallyCompleted && watchedVideoStore.get() !== undefined,
    onEnded() {
      // Only the existence of this entry matters, but every entry of such a store has a content and a time.
      if (!isCompleted.value) watchedVideoStore.set({ content: 'watched', sentAt: Date.now() })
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

  /** The recording, video or text is at its end. */
  const isAtEnd = computed(() => (isListeningLesson() ? listening.hasEnded.value : hasReachedEnd.value))
  /** The student has done enough, so the lesson can be saved as completed. */
  const isReadyToSave = computed(() => (isListeningLesson() ? listening.hasListenedEnough.value : hasReachedEnd.value))
  const canRetry = computed(() => isAtEnd.value && saveError.value !== '')
  /** Whether the button below the lesson is enabled. */
  const canComplete = computed(() => {
    if (isCompleted.value) return false
    const kind = getKind()
    if (kind === 'listening') return true // If the student taps too early, a message says what is missing.
    if (kind === 'video') return canRetry.value // At the end of the video, the lesson is completed without a tap.
    return isReadyToSave.value
  })
  const texts = computed(() => {
    if (isCompleted.value) return COMPLETED_TEXTS
    const lessonTexts = getLessonTexts(getKind(), isReadyToSave.value, canRetry.value)
    return { ...lessonTexts, hint: listening.errorMessage.value || lessonTexts.hint }
  })

  /** For the button below the lesson. */
  const complete = useAction(async () => {
    if (retryVideoReport) {
      saveError.value = ''
      await retryVideoReport() // Calls `onReported` or `onReportFailed`.
    } else if (isListeningLesson() && !isReadyToSave.value) {
      await checkListeningAgain()
    } else {
      await save()
    }
  })

  /**
   * The last report about the recording may have been lost, so this sends it again. If the server now says that the
   * student has listened long enough, `useListeningReports` saves the lesson.
   */
  async function checkListeningAgain() {
    if (listening.hasEnded.value) await listening.report('ENDED')
    if (!listening.hasListenedEnough.value) toast('请完成本节课程学习后再提交')
  }

  return {
    isCompleted,
    texts,
    canComplete,
    complete,
    isSaving: save.isRunning,
    saveError,
    encouragement,
    reportPlayback,
    onTextEndReached,
    video,
  }
}
