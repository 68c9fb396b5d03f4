import { requireData } from '@/apis/http'
import { submitSelfCheck } from '@/apis/selfCheck'
import { toLocalMidnight } from '@/components/form/person/birthday'
import { readAnswers } from '@/features/selfCheck/questionnaire/answers'
import { removeCheckData, type CheckTarget } from '@/features/selfCheck/questionnaire/drafts'
import { parseStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'
import { useCheckSubmission } from '@/features/selfCheck/questionnaire/useCheckSubmission'
import { getCheckKey, type PersonalData } from '@/features/selfCheck/questionnaire/usePersonalData'
import { useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { usePersonForm } from './usePersonForm'

const REQUIRED_FIELDS: Array<{ field: keyof PersonalData; message: string }> = [
  { field: 'name', message: '姓名不能为空' },
  { field: 'birthday', message: '请选择出生日期' },
  { field: 'height', message: '请完善身高信息' },
  { field: 'weight', message: '请完善体重信息' },
]

/**
 * The state of the last page of a health self-check. The page asks for personal data, and submits them with the answers
 * of all steps.
 */
export function useFinalStep() {
  const showOverlay = useLoadingOverlay()
  const { sex, id: formId, context } = parseStepQuery(usePage().query)
  // The earlier steps pass on how the check was started, and for whom.
  const { source, friendId, promoteId } = context
  const target: CheckTarget = { formId, friendId }
  const { person, previousCheckRequest, markSaved } = usePersonForm(target, sex)
  const answers = readAnswers()

  /** Returns the personal data and the answers in the fields that the server expects. */
  function getFormValues() {
    const { birthday } = person.value
    const birthdayTime = birthday && toLocalMidnight(birthday)
    // `birthdayTime` replaces the text in `person`. The fields must keep this order, because `useSubmission` compares
    // submissions as JSON.
    return { sex, ...person.value, birthday: birthdayTime, ...answers }
  }

  const sendCheck = useCheckSubmission({
    getDraftKey: () => getCheckKey(target),
    target,
    async send(check, signal) {
      const closeOverlay = showOverlay('正在提交中...')
      try {
        const response = await submitSelfCheck(check, { signal })
        return requireData(response?.selfCheckId)
      } finally {
        closeOverlay()
      }
    },
    // The app may only find out later that a check has arrived. By then, the form may contain another one, whose draft
    // must stay.
    isStillInForm(submittedCheck) {
      // Empty fields aren't compared, because the data of the previous check may still be loading and fill them in
      // later.
      const filledFields = Object.entries(getFormValues()).filter(([, value]) => value)
      return filledFields.every(([name, value]) => String(submittedCheck[name]) === String(value))
    },
    removeDraft() {
      removeCheckData(target)
      markSaved(person.value) // The form still shows the personal data, but the phone no longer stores them.
    },
    resultQuery: { submit: 1 }, // Tells the result page that the check was just submitted.
  })

  async function submit() {
    const missingField = REQUIRED_FIELDS.find(({ field }) => !person.value[field])
    if (missingField) return toast(missingField.message)
    await sendCheck({
      id: formId,
      ...getFormValues(),
      newDiseaseIds: '', // The server expects this field, although it is always empty.
      // These fields are only sent if they have a value: the app doesn't send `undefined`.
      shareId: promoteId || undefined,
      friendId: friendId || undefined,
      source: source || undefined,
    })
  }

  return { sex, person, previousCheckRequest, submit }
}
