import { computed, ref } from 'vue'
import { saveFullStudy, updateZarvicContentProgress } from '@/apis/practice'
import type { PlaybackState } from '@/apis/records/programme'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useAction } from '@/habits'
import { onBackPress } from '@/navigation'
import { toast } from '@/platform/feedback'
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

  const save = useAction(async (failure: string = '学习进度未能保存，请保持网络畅通后重试。') => {
    if (completed.value) return
    saveError.value = ''
    try {
      await recordCompletion(scope)
      completed.value = true
      encouragement.value = pickCompletionEncouragement('course')
    } catch {
      saveError.value = failure
    }
  })
  onBackPress(() => save.running.value)

  const listening = useListening(scope, save)
  const listens = () => kind() === 'listening'
  const retry = computed(() => saveError.value !== '' && (listens() ? listening.ended.value : consumed.value))

  const complete = useAction(async () => {
    if (!listens() || listening.enough.value) return save()
    // Once the server agrees, that report saves the lesson itself.
    if (listening.ended.value) await listening.report('ENDED')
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
      const words = hintsOf(kind(), listens() ? listening.enough.value : consumed.value, retry.value)
      return { ...words, hint: listening.error.value || words.hint }
    }),
    heard(state: PlaybackState, position: number) {
      if (listens() && !completed.value) void listening.report(state, position)
    },
    watched() {
      consumed.value = true
      void save('播放已完成，但进度同步失败，请点击重试。')
    },
    watchingLost() {
      if (!completed.value) saveError.value = '播放记录未能保存，请检查网络后重新播放至结束。'
    },
  }
}
