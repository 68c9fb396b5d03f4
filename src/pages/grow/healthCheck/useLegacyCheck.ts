import { requireData } from '@/apis/http'
import { submitCheckResult } from '@/apis/selfCheck'
import { useCheckSubmission } from '@/features/selfCheck/questionnaire/useCheckSubmission'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useDraft } from '@/composables'
import { getPromoteIdForOrder as getPromoterId } from '@/services/promotion'
import { toRequestFields, type HealthForm } from './healthData'

/** What the user has entered. Drafts on users' phones contain it, so the names of the fields can't change. */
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
 * Keeps the answers to the legacy health self-check as a draft, submits them, and opens the result. The legacy check is
 * the older version, with all questions on one page. If `friendId` is empty, the check is about the user.
 */
export function useLegacyCheck(friendId = '') {
  const getDraftKey = () => `olderCheck:${friendId}`
  const { content: check, markSaved } = useDraft(getDraftKey, createBlankCheck)

  const getAnswers = () => ({ itemIds: check.value.chosen, ...toRequestFields(check.value.health), friendId })
  const submitAnswers = useCheckSubmission({
    getDraftKey,
    // The legacy check has no form id. The server lists its results with those of the main form.
    target: { formId: MAIN_FORM_ID, friendId },
    async send(answers, signal) {
      const response = await submitCheckResult({ ...answers, shareId: getPromoterId() }, { signal })
      return requireData(response?.healthData?.id)
    },
    isStillInForm: (answers) => JSON.stringify(answers) === JSON.stringify(getAnswers()),
    removeDraft: () => markSaved(check.value),
  })
  return { check, submit: () => submitAnswers(getAnswers()) }
}
