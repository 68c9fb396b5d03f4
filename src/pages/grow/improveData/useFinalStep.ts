import { watch } from 'vue'
import { getSelfCheckUserInfo, submitSelfCheck } from '@/apis/growth'
import { requireData } from '@/apis/http'
import { toBirthday, toLocalMidnight } from '@/components/form/person/birthday'
import { readAnswers } from '@/features/selfCheck/questionnaire/answers'
import { removeCheckData, type CheckTarget } from '@/features/selfCheck/questionnaire/drafts'
import { parseStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'
import { useCheckSubmission } from '@/features/selfCheck/questionnaire/useCheckSubmission'
import { getCheckKey, usePersonalData, type PersonalData } from '@/features/selfCheck/questionnaire/usePersonalData'
import { useLoadingOverlay, useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'

const REQUIRED_FIELDS: Array<{ field: keyof PersonalData; message: string }> = [
  { field: 'name', message: '姓名不能为空' },
  { field: 'birthday', message: '请选择出生日期' },
  { field: 'height', message: '请完善身高信息' },
  { field: 'weight', message: '请完善体重信息' },
]

/** The last page of a check: asks for the personal data, and submits them with the answers of all steps. */
export function useFinalStep() {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const stepQuery = parseStepQuery(page.query)
  const { source, friendId, promoteId } = stepQuery.nextPageObj
  const answers = readAnswers()
  const target: CheckTarget = { formId: stepQuery.id, friendId }
  const { value: person, mergeServerDraft, markSaved } = usePersonalData(() => target)

  /** What the server knows from the person's previous check. It fills in the fields that the user has left empty. */
  const knownData = useRequest(() => getSelfCheckUserInfo({ sex: stepQuery.sex, friendId: friendId || undefined }))
  watch(knownData.data, (known) => {
    const typed = person.value
    const completed = {
      name: typed.name || known?.name || '',
      birthday: typed.birthday || toBirthday(known?.birthday),
      height: typed.height || known?.height,
      weight: typed.weight || known?.weight,
    }
    const hasTyped = Object.values(typed).some(Boolean)
    if (hasTyped) person.value = completed
    else mergeServerDraft(completed)
  })

  const getContent = () => {
    const { birthday } = person.value
    return { sex: stepQuery.sex, ...person.value, birthday: birthday && toLocalMidnight(birthday), ...answers }
  }
  const submitContent = useCheckSubmission({
    getDraftKey: () => getCheckKey(target),
    target,
    async send(content, signal) {
      const closeOverlay = showOverlay('正在提交中...')
      try {
        const response = await submitSelfCheck(content, { signal })
        return requireData(response?.selfCheckId)
      } finally {
        closeOverlay()
      }
    },
    // Empty fields don't count: `knownData` may still be loading.
    isInForm: (content) =>
      Object.entries(getContent()).every(([name, value]) => !value || String(content[name]) === String(value)),
    removeDraft() {
      removeCheckData(target)
      markSaved(person.value)
    },
    resultQuery: { submit: 1 },
  })

  async function submit() {
    const missingField = REQUIRED_FIELDS.find(({ field }) => !person.value[field])
    if (missingField) return toast(missingField.message)
    await submitContent({
      id: stepQuery.id,
      ...getContent(),
      newDiseaseIds: '',
      shareId: promoteId || undefined,
      friendId: friendId || undefined,
      source: source || undefined,
    })
  }

  return { sex: stepQuery.sex, person, knownData, submit }
}
