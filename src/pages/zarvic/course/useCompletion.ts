/*
 * Keeps the state of finishing a lesson and sends the completion to the server. Recordings are
 * reported through `useListening`, which receives `save`; a video saves through `watched`, and a
 * text waits for `consumed` and a tap on the button. Whichever way is taken, `completed`,
 * `consumed` and `saveError` drive the button and the words around it.
 */
import { computed, ref } from 'vue'
import { saveFullStudy, updateZarvicContentProgress } from '@/apis/practice'
import type { PlaybackState } from '@/apis/records/programme'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { doubtAbout } from '@/services/attempts'
import { FINISHED, hintsOf, type LessonKind } from './hints'
import { useListening } from './useListening'

function recordCompletion({
  resourceType,
  contentId,
  activityId,
  studentId,
  resourceId,
  scheduleId,
}: ZarvicRouteScope) {
  if (resourceType === 'IMG_TEXT')
    return updateZarvicContentProgress(contentId, { activityId, completionStatus: 'COMPLETED' })
  return saveFullStudy({
    studentId,
    activiteId: activityId,
    fullStudy: 1,
    courseId: resourceId,
    zarvicContentId: contentId,
    scheduleId: scheduleId || undefined,
  })
}

/** When a lesson counts as finished, and how the server gets to know. */
export function useCompletion(scope: ZarvicRouteScope, kind: () => LessonKind, completedBefore: boolean) {
  const completed = ref(completedBefore)
  /** Read or watched to the end. */
  const consumed = ref(false)
  const saveError = ref('')
  const encouragement = ref('')
  /** Nobody watches a film twice because the server didn't hear of it. */
  const film = doubtAbout(`film:${scope.activityId}:${scope.contentId}`)
  /** Tells the server once more that the film was watched. */
  let tellAgain: (() => Promise<void>) | undefined

  // A failed request ends up in `saveError` instead of rejecting. The film entry is cleared only
  // after the request succeeds, so it outlasts a failure.
  const save = useAction(async (failure: string = '学习进度未能保存，请保持网络畅通后重试。') => {
    if (completed.value) return
    saveError.value = ''
    try {
      await recordCompletion(scope)
      completed.value = true
      film.clear()
      encouragement.value = pickCompletionEncouragement('course')
    } catch {
      saveError.value = failure
    }
  })

  const listening = useListening(scope, save)
  const listens = () => kind() === 'listening'
  // An error alone isn't enough: if a recording hasn't ended, this stays false and the button
  // keeps its normal label.
  const retry = computed(() => saveError.value !== '' && (listens() ? listening.ended.value : consumed.value))

  const complete = useAction(async () => {
    // While a lost report is pending, each tap repeats it instead of saving. Only `watched` ends
    // this state.
    if (tellAgain) {
      saveError.value = ''
      return tellAgain()
    }
    if (!listens() || listening.enough.value) return save()
    // Once the server agrees, that report saves the lesson itself.
    if (listening.ended.value) await listening.report('ENDED')
    // Reads `enough` again, because the report above may have changed it.
    if (!listening.enough.value) toast('请完成本节课程学习后再提交')
  })

  return {
    completed,
    consumed,
    saveError,
    encouragement,
    complete,
    saving: save.running,
    canComplete: computed(() => !completed.value && (listens() || (kind() === 'video' ? retry.value : consumed.value))),
    words: computed(() => {
      if (completed.value) return FINISHED
      // For a text read to its end whose save failed, the arguments are `'reading', true, true`,
      // which gives the reached hint with the retry label.
      const words = hintsOf(kind(), listens() ? listening.enough.value : consumed.value, retry.value)
      return { ...words, hint: listening.error.value || words.hint }
    }),
    heard(state: PlaybackState, position: number) {
      if (listens() && !completed.value) void listening.report(state, position)
    },
    watchedBefore: !completedBefore && Boolean(film.get()),
    filmEnded() {
      if (!completed.value) film.set({ what: 'watched', since: Date.now() })
    },
    // `tellAgain` is dropped first, or a tap after a failed save would repeat the report.
    // `consumed` must be true for that failure to enable the button.
    watched() {
      tellAgain = undefined
      consumed.value = true
      void save('播放已完成，学习进度暂未同步，请点击重试。')
    },
    // Setting both `consumed` and `saveError` makes `retry` true, which is what enables the button
    // for a video.
    watchingLost(again: () => Promise<void>) {
      if (completed.value) return
      tellAgain = again
      consumed.value = true
      saveError.value = '播放已完成，播放记录暂未保存，请点击重试。'
    },
  }
}
