import { computed, ref, shallowRef } from 'vue'
import { required } from '@/apis/http'
import { getZarvicExamStatus, submitZarvicExam } from '@/apis/practice'
import { ACCESS_DENIED, AUTH_REQUIRED, errorCode } from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { idsOf } from '@/features/programme/values'
import { useAction, useRecord } from '@/habits'
import { onBackPress, onReturn, type Query } from '@/navigation'
import { EXAM_TEXTS, loadExam, newSubmissionId, withResult } from './paper'

/** After these the paper on screen is of no more use. */
const SPENT: Record<string, string> = { ZV_EXAM_PAPER_SUBMITTED: '本次考试已提交', ZV_EXAM_PAPER_CHANGED: '试卷已更新' }
const INCOMPLETE = 'ZV_EXAM_INCOMPLETE'

export function useExam(query: Query) {
  const scope = idsOf(query, 'activityId', 'studentId')
  const leave = () => backFromZarvic(resolveZarvicTabRoute('mine', scope?.activityId))
  /** A retry sends this very submission again, so that the server counts it once. */
  const kept = shallowRef<{ submissionId: string; content: string }>()
  const submitError = ref('')
  let retaking = false

  const licence = useRecord(() => getZarvicLicense(scope!.activityId), { now: false })
  const license = computed(() =>
    !licence.failure.value && licence.data.value?.studentId === scope?.studentId ? licence.data.value : undefined,
  )

  const page = useProgrammePage({
    scope,
    async load(ids) {
      const retake = retaking
      retaking = false
      const view = await loadExam(ids, retake)
      kept.value = undefined
      submitError.value = ''
      licence.forget()
      if (view.phase === 'result') void licence.reload()
      return view
    },
    entry: { title: '考试入口无效', description: '请从当前期次重新进入考试' },
    explain: (code) =>
      code !== AUTH_REQUIRED && {
        state: code === ACCESS_DENIED ? 'forbidden' : 'error',
        title: SPENT[code] ?? '暂时无法加载考试',
        description: EXAM_TEXTS[code],
      },
    leave,
  })
  const view = page.data
  onReturn(() => view.value?.phase === 'result' && licence.reload())
  // While a paper is on screen, its own question before leaving comes first.
  onBackPress(() => {
    void leave()
    return true
  })

  function refused(error: unknown) {
    const code = errorCode(error)
    if (SPENT[code]) return page.fail(error)
    if (code === INCOMPLETE) kept.value = undefined
    const explained = code === INCOMPLETE || code.startsWith('ZV_EXAM_REWARD_RULE_')
    submitError.value = (explained && EXAM_TEXTS[code]) || '提交未能确认，已保留原作答。请重试原提交。'
  }

  /** What the result doesn't tell; the screen stands without it. */
  async function catchUp() {
    void licence.reload()
    const status = await getZarvicExamStatus(scope!).catch(() => null)
    if (status?.everPassed === true && view.value) view.value = { ...view.value, everPassed: true }
  }

  const submit = useAction(async (answers: unknown[]) => {
    const answered = view.value!
    kept.value ??= { submissionId: newSubmissionId(), content: JSON.stringify(answers) }
    submitError.value = ''
    try {
      const result = required(await submitZarvicExam({ ...scope, ...kept.value, paperVersion: answered.paperVersion }))
      view.value = withResult(answered, result)
      kept.value = undefined
      void catchUp()
    } catch (error) {
      refused(error)
    }
  })

  function retake() {
    retaking = true
    void page.reload({ anew: true })
  }

  const locked = computed(() => Boolean(kept.value))
  return { scope, view, panel: page.panel, act: page.act, license, submit, submitError, locked, retake, leave }
}
