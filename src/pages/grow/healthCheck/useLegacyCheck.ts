import { requireData } from '@/apis/http'
import { submitCheckResult } from '@/apis/selfCheck'
import { useCheckSubmission } from '@/features/selfCheck/questionnaire/useCheckSubmission'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useDraft } from '@/composables'
import { getPromoteIdForOrder } from '@/services/promotion'
import { toRequestFields, type HealthForm } from './healthData'

/** What the user has entered. The names of the fields can't change, because drafts on users' phones contain them. */
interface LegacyCheck {
  /** The ids of the selected symptoms. */
  chosen: number[]
  health: HealthForm
}

const createBlankCheck = (): LegacyCheck => ({
  chosen: [],
  health: { bloodSugar: '', bloodPressure: '', waistline: '' },
})

/**
 * Keeps the answers to the older version of the health self-check as a draft, submits them, and opens the result.
 * Without a `friendId`, the check is about the user.
 */
export function useLegacyCheck(friendId = '') {
  const getDraftKey = () => `olderCheck:${friendId}`
  const { content: check, markSaved } = useDraft(getDraftKey, createBlankCheck)

  const getAnswers = () => ({ itemIds: check.value.chosen, ...toRequestFields(check.value.health), friendId })
  const submitAnswers = useCheckSubmission({
    getDraftKey,
    // This version has no form of its own. The server lists its results with those of the main form.
    target: { formId: MAIN_FORM_ID, friendId },
    async send(answers, signal) {
      const response = await submitCheckResult({ ...answers, shareId: getPromoteIdForOrder() }, { signal })
      return requireData(response?.healthData?.id)
    },
    isInForm: (answers) => JSON.stringify(answers) === JSON.stringify(getAnswers()),
    removeDraft: () => markSaved(check.value),
  })
  return { check, submit: () => submitAnswers(getAnswers()) }
}
