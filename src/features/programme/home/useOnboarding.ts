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
 * Checks the student in for the day (签到) whenever the home page has loaded the overview of a period. Students who open
 * the period for the first time see the onboarding page instead, and are checked in when they tap its button.
 */
export function useOnboarding(activityId: number, onFinish: () => void) {
  /** The first overview decides whether the onboarding page is shown. Later overviews don't change that. */
  const status = ref<'undecided' | 'required' | 'notRequired'>('undecided')
  /** The storage key under which the phone remembers that the student has started the period. */
  let startedKey = ''

  function prepareOnboarding(overview: ZarvicLearningOverview) {
    const studentId = parseId(overview.studentId || currentStudentId.get())
    startedKey = `${ONBOARDING_KEY_PREFIX}v1:${parseId(overview.activityId) || activityId}:${studentId}`
    const hasStarted = Boolean(storage.get(startedKey))
    // Without the student's id, the app couldn't remember the start, and would show the onboarding page each time.
    status.value = studentId && !hasStarted ? 'required' : 'notRequired'
  }

  /** Call this with each overview that was loaded. */
  function checkInUnlessOnboarding(overview: ZarvicLearningOverview) {
    if (status.value === 'undecided') prepareOnboarding(overview)
    if (status.value === 'required') return
    // The message below replaces that of the request.
    onlinePracticeSignIn({ activityId }, { ignoreToast: true }).catch((error) =>
      toastError(error, '今日签到未完成，再次进入时会重试'),
    )
  }

  /** Runs after a tap on the button of the onboarding page. */
  const beginLearning = useAction(async () => {
    try {
      await onlinePracticeSignIn({ activityId }, { ignoreToast: true })
    } catch (error) {
      return toastError(error, '签到未完成，请重试开始学习')
    }
    storage.set(startedKey, '1')
    status.value = 'notRequired'
    onFinish()
  })

  return { isOnboarding: computed(() => status.value === 'required'), checkInUnlessOnboarding, beginLearning }
}
