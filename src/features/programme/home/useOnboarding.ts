import { computed, ref } from 'vue'
import { onlinePracticeSignIn } from '@/apis/programme'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { useAction } from '@/composables'
import { storage } from '@/platform/storage'
import { currentStudentId } from '@/store/currentClass'
import { ONBOARDING_KEY_PREFIX } from '@/store/storageKeys'
import { toastError } from '../errors'
import { parseId } from '../values'

/**
 * Signs the student in for the day, each time the overview of a period was loaded. Students who open the period for the
 * first time see the onboarding page instead, and are signed in after a tap on its button.
 */
export function useOnboarding(activityId: number, onFinish: () => void) {
  /** The first overview decides whether the onboarding page is shown. Later overviews don't change that. */
  const status = ref<'undecided' | 'required' | 'finished'>('undecided')
  /** Where the phone stores that the student has started the period. */
  let storageKey = ''

  function decideStatus(overview: ZarvicLearningOverview) {
    const studentId = parseId(overview.studentId || currentStudentId.get())
    storageKey = `${ONBOARDING_KEY_PREFIX}v1:${parseId(overview.activityId) || activityId}:${studentId}`
    const hasStarted = Boolean(storage.get(storageKey))
    // Without the student's id, the app couldn't remember the start, and would show the onboarding page each time.
    status.value = studentId && !hasStarted ? 'required' : 'finished'
  }

  /** Call this with each overview. */
  function signInUnlessOnboarding(overview: ZarvicLearningOverview) {
    if (status.value === 'undecided') decideStatus(overview)
    if (status.value === 'required') return
    onlinePracticeSignIn({ activityId }, { ignoreToast: true }).catch((error) =>
      toastError(error, '今日签到未完成，再次进入时会重试'),
    )
  }

  /** Runs after a tap on the button of the onboarding page. */
  const beginLearning = useAction(async () => {
    try {
      await onlinePracticeSignIn({ activityId })
    } catch (error) {
      return toastError(error, '签到未完成，请重试开始学习')
    }
    storage.set(storageKey, '1')
    status.value = 'finished'
    onFinish()
  })

  return { isOnboarding: computed(() => status.value === 'required'), signInUnlessOnboarding, beginLearning }
}
