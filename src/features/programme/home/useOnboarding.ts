import { ref } from 'vue'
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
  const isOnboarding = ref(false)
  /** The storage key under which the phone remembers that the current student has started the period. */
  let startedKey = ''

  /** Call this with each overview that was loaded. */
  function checkInUnlessOnboarding(overview: ZarvicLearningOverview) {
    const newKey = getStartedKey(overview, activityId)
    // This is decided once for each student. Another one may have logged in since the last overview.
    if (newKey !== startedKey) {
      startedKey = newKey
      isOnboarding.value = newKey !== '' && !storage.get(newKey)
    }
    if (isOnboarding.value) return
    // `ignoreToast` turns off the message of the request itself.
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
    isOnboarding.value = false
    onFinish()
  })

  return { isOnboarding, checkInUnlessOnboarding, beginLearning }
}

/**
 * Returns the key under which the phone remembers that the student has started the period. Returns an empty string if
 * the student's id is unknown: the phone couldn't remember the start, and would show the onboarding page each time.
 */
function getStartedKey(overview: ZarvicLearningOverview, activityId: number): string {
  const studentId = parseId(overview.studentId || currentStudentId.get())
  return studentId ? `${ONBOARDING_KEY_PREFIX}v1:${parseId(overview.activityId) || activityId}:${studentId}` : ''
}
