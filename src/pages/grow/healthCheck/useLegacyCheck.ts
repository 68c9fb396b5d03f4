import { requireData } from '@/apis/http'
import { submitCheckResult } from '@/apis/selfCheck'
import { useCheckSubmission } from '@/features/selfCheck/questionnaire/useCheckSubmission'
import { MAIN_FORM_ID } from '@/features/selfCheck/routes'
import { useDraft } from '@/composables'
import { getPromoteIdForOrder } from '@/services/promotion'
import { toRequestFields, type HealthForm } from './healthData'

/**
 * The names of the fields can't change, because phones may contain drafts that an earlier version of the app has
 * stored.
 */
interface LegacyCheck {
  /** The ids of the selected symptoms. */
  chosen: number[]
  health: HealthForm
}

const createBlankCheck = (): LegacyCheck => ({
  chosen: [],
  health: { bloodSugar: '', bloodPressure: '', waistline: '' },
})

/** Keeps the answers to the older version of the health self-check as a draft, submits them, and opens the result. */
export function useLegacyCheck(friendId = '') {
  const getDraftKey = () => `olderCheck:${friendId}`
  const { content: check, markSaved } = useDraft(getDraftKey, createBlankCheck)

  const getContent = () => ({ itemIds: check.value.chosen, ...toRequestFields(check.value.health), friendId })
  const submitContent = useCheckSubmission({
    getDraftKey,
    target: { formId: MAIN_FORM_ID, friendId },
    async send(content, signal) {
      const response = await submitCheckResult({ ...content, shareId: getPromoteIdForOrder() }, { signal })
      return requireData(response?.healthData?.id)
    },
    isInForm: (content) => JSON.stringify(content) === JSON.stringify(getContent()),
    removeDraft: () => markSaved(check.value),
  })
  return { check, submit: () => submitContent(getContent()) }
}
