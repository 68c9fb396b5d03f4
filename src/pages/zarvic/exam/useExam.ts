import { computed, ref } from 'vue'
import { required, type RequestError } from '@/apis/http'
import { getZarvicExamStatus, submitZarvicExam } from '@/apis/practice'
import { ACCESS_DENIED, AUTH_REQUIRED, errorCode, NO_ROOM } from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { backFromZarvic, leadsToLogin, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useWayOut } from '@/features/programme/useWayOut'
import { idsOf } from '@/features/programme/values'
import { useDraft, useHandIn, useLeaving, useRecord } from '@/habits'
import { onReturn, type Query } from '@/navigation'
import {
  EXAM_TEXTS,
  isAt,
  loadExam,
  newSubmissionId,
  notStarted,
  withResult,
  type Submission,
  type ZarvicExamView,
} from './paper'

/** After these the paper on screen is of no more use. */
const SPENT: Record<string, string> = { ZV_EXAM_PAPER_SUBMITTED: '本次考试已提交', ZV_EXAM_PAPER_CHANGED: '试卷已更新' }
const INCOMPLETE = 'ZV_EXAM_INCOMPLETE'

export function useExam(query: Query) {
  const scope = idsOf(query, 'activityId', 'studentId')
  const about = `exam:${scope?.activityId}`
  const leave = () => backFromZarvic(resolveZarvicTabRoute('mine', scope?.activityId))
  const goBack = useWayOut(leave)
  const draft = useDraft(() => (scope ? about : undefined), notStarted)
  const { value: sitting, unkept } = draft

  const submitError = ref('')
  /** Until there is a new result, the latest one gives way to the paper. */
  let retaking = false
  let opened: ZarvicExamView | undefined
  /** The paper that somebody has begun to answer on this page. */
  function underWay() {
    const begun = opened?.phase === 'intro' && Object.values(sitting.value.chosen).some((options) => options.length)
    return begun && isAt(sitting.value, opened!) ? opened : undefined
  }

  const licence = useRecord(() => getZarvicLicense(scope!.activityId), { now: false })
  const license = computed(() =>
    !licence.failure.value && licence.data.value?.studentId === scope?.studentId ? licence.data.value : undefined,
  )

  const page = useProgrammePage({
    scope,
    async load(ids) {
      // The server may draw another paper at each opening, so whoever logs in again goes on with theirs.
      const view = underWay() ?? (await loadExam(ids, retaking))
      // Answers to an earlier paper are of no use for this one.
      if (view.canAttempt && !isAt(sitting.value, view)) draft.clear()
      opened = view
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
  useLeaving({
    title: '退出本次答题？',
    confirmText: '退出答题',
    loses: () => underWay() && '本次尚未提交的答案不会保存。',
    leave() {
      draft.clear()
      return leave()
    },
  })
  onReturn(() => view.value?.phase === 'result' && licence.reload())

  function refused(refusal: RequestError) {
    if (leadsToLogin(refusal)) return
    const code = errorCode(refusal)
    if (SPENT[code]) {
      retaking = false
      draft.clear()
      return page.fail(refusal)
    }
    if (code === INCOMPLETE) sitting.value = { ...sitting.value, submission: undefined }
    const explained = code === INCOMPLETE || code.startsWith('ZV_EXAM_REWARD_RULE_')
    submitError.value = (explained && EXAM_TEXTS[code]) || '提交未能确认，已保留原作答。请重试原提交。'
  }

  /** What the result doesn't tell; the screen stands without it. */
  async function catchUp() {
    void licence.reload()
    const status = await getZarvicExamStatus(scope!).catch(() => null)
    if (status?.everPassed === true && view.value) view.value = { ...view.value, everPassed: true }
  }

  const send = async (submission: Submission, signal?: AbortSignal) =>
    required(await submitZarvicExam({ ...scope, ...submission }, { signal }))
  const handIn = useHandIn({
    single: true,
    send,
    // The same submission counts once, however often it comes. The latest result may be another phone's.
    arrived: async (submission) => Boolean(await send(submission)),
    refused,
    done(_, result) {
      retaking = false
      draft.clear()
      if (!result || !view.value) return page.reload({ anew: true })
      view.value = withResult(view.value, result)
      void catchUp()
    },
  })

  async function submit(answers: unknown[]) {
    submitError.value = ''
    const { paperVersion } = sitting.value
    const submission = sitting.value.submission ?? {
      submissionId: newSubmissionId(),
      paperVersion,
      content: JSON.stringify(answers),
    }
    sitting.value = { ...sitting.value, submission }
    await handIn(submission)
  }

  function retake() {
    retaking = true
    void page.reload({ anew: true })
  }

  return {
    scope,
    view,
    panel: page.panel,
    act: page.act,
    license,
    sitting,
    submit: Object.assign(submit, { running: handIn.running }),
    submitError: computed(() => submitError.value || (unkept.value ? NO_ROOM : '')),
    retake,
    goBack,
  }
}
