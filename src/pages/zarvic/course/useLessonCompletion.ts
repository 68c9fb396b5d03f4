import { computed, ref } from 'vue'
import type { PlaybackReport } from '@/apis/records/programme'
import { useAction } from '@/composables'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { toast } from '@/platform/feedback'
import { createAttemptStore } from '@/services/attempts'
import { COMPLETED_TEXTS, getLessonTexts, type LessonKind, type LessonProgress } from './lessonTexts'
import { useCompletionSaver } from './useCompletionSaver'
import { useListeningReports } from './useListeningReports'
import { useVideoReports } from './useVideoReports'

const LISTEN_TO_END_MESSAGE = '请完成本节课程学习后再提交'

/**
 * Decides when the student has completed a lesson. For a recording, the server decides whether the student has listened
 * long enough. A video has to be watched to its end, and a text has to be read to its end.
 *
 * `getKind` may return another kind once the lesson has loaded. `isInitiallyCompleted` says whether the student had
 * already completed the lesson when the page was opened.
 */
export function useLessonCompletion(scope: ZarvicRouteScope, getKind: () => LessonKind, isInitiallyCompleted: boolean) {
  /**
   * Remembers a watched video until the server has saved the lesson, so that the student doesn't have to watch it again
   * after an error. Phones have stored entries under this key, so it has to stay.
   */
  const watchedVideoStore = createAttemptStore(`film:${scope.activityId}:${scope.contentId}`)
  const saver = useCompletionSaver(scope, { isInitiallyCompleted, onSaved: watchedVideoStore.clear })
  const { isCompleted, encouragement, save } = saver
  const listening = useListeningReports(scope, save)
  const videoReports = useVideoReports({ watchedVideoStore, isCompleted, save })
  const hasReadToEnd = ref(false)
  /** Says why the lesson isn't saved yet. Errors while the student is listening appear in `texts.hint` instead. */
  const saveError = computed(() => videoReports.errorMessage.value || saver.errorMessage.value)

  /** Tells the server how the student listens, until the lesson is completed. Runs after each event of the player. */
  function reportPlayback(state: PlaybackReport, position: number) {
    if (!isCompleted.value) void listening.report(state, position)
  }

  const progress = computed((): LessonProgress & { isButtonEnabled: boolean } => {
    const hasSavingFailed = saveError.value !== ''
    const kind = getKind()
    if (kind === 'listening') {
      return {
        isFinished: listening.hasListenedEnough.value,
        canRetry: hasSavingFailed && listening.hasEnded.value,
        isButtonEnabled: true, // If the student taps too early, a message says what is missing.
      }
    }
    if (kind === 'video') {
      return {
        isFinished: videoReports.hasWatched.value,
        canRetry: hasSavingFailed,
        isButtonEnabled: hasSavingFailed, // At the end of the video, the lesson is saved without a tap.
      }
    }
    return { isFinished: hasReadToEnd.value, canRetry: hasSavingFailed, isButtonEnabled: hasReadToEnd.value }
  })
  const texts = computed(() => {
    if (isCompleted.value) return COMPLETED_TEXTS
    const lessonTexts = getLessonTexts(getKind(), progress.value)
    return { ...lessonTexts, hint: listening.errorMessage.value || lessonTexts.hint }
  })

  /** Runs when the student taps the button below the lesson. */
  const complete = useAction(async () => {
    if (videoReports.errorMessage.value) await videoReports.retryReport()
    else if (progress.value.isFinished) await save()
    else await checkListeningAgain()
  })

  /**
   * The last report about the recording may have been lost, so this sends it again. If the server now says that the
   * student has listened long enough, `useListeningReports` saves the lesson.
   */
  async function checkListeningAgain() {
    const { hasEnded, hasListenedEnough, errorMessage, report } = listening
    if (!hasEnded.value) {
      toast(LISTEN_TO_END_MESSAGE)
      return
    }
    await report('ENDED')
    // After an error, nobody knows yet whether the student has to go on listening.
    if (!hasListenedEnough.value) toast(errorMessage.value || LISTEN_TO_END_MESSAGE)
  }

  return {
    isCompleted,
    texts,
    canComplete: computed(() => !isCompleted.value && progress.value.isButtonEnabled),
    complete,
    isSaving: save.isLocked,
    saveError,
    encouragement,
    reportPlayback,
    onTextEndReached() {
      hasReadToEnd.value = true
    },
    videoReports,
  }
}
