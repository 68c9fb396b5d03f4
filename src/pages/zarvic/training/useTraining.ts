import { ref, watch } from 'vue'
import { getZarvicLearningOverview, getZarvicTraining, submitZarvicTraining } from '@/apis/programme'
import { useDraft, usePageTimeout, useSubmission } from '@/composables'
import { PERIOD_ACCESS_DENIED, getRejectionMessage, ZarvicError } from '@/features/programme/errors'
import { leaveProgrammePage, openLoginIfRequired } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId, parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isSameText } from '@/utils/text'
import { createBlankAnswers, parseAnswers, QUESTIONS, trimAnswers, type TrainingAnswers } from './scene'

const UNAVAILABLE_CODES = ['ZV_CONTENT_LOCKED', 'ZV_CONTENT_INVALID']
const LOAD_FAILED = '训练内容暂时无法打开'

/** How long the student can read the success message before the page closes. */
const SUCCESS_MESSAGE_MS = 800

/**
 * A reframing exercise, in which the student looks for another explanation of a scene from family life. Loads the
 * scene, and keeps and submits the student's answers.
 */
export function useTraining(query: Query) {
  const scope = parseIds(query, 'activityId', 'contentId')
  /** `load` sets this before the student can submit anything. */
  let studentId = 0
  const getRequestParams = () => ({ ...scope, studentId })

  const draft = useDraft<TrainingAnswers>(
    () => (scope ? `reframe:${scope.activityId}:${scope.contentId}` : undefined),
    createBlankAnswers,
  )
  const answers = draft.content
  const isSubmitted = ref(false)
  const runLater = usePageTimeout()

  const {
    data: scene,
    pageState,
    runStateAction,
  } = useProgrammePage({
    scope,
    async load({ activityId, contentId }) {
      // A shared link doesn't contain the student, because everybody who opens the link writes answers of their own.
      studentId = parseId(query.studentId) || (await loadOwnStudentId(activityId))
      const response = await getZarvicTraining(getRequestParams())
      const hasFirstReaction = response?.firstReactionText || Array.isArray(response?.firstReactions)
      if (response?.contentId !== contentId || !hasFirstReaction) {
        throw new ZarvicError('ZV_TRAINING_RESPONSE_INVALID')
      }
      return { ...response, savedAnswers: parseAnswers(response.answersJson) }
    },
    invalidEntry: { title: LOAD_FAILED, description: '请从学习页重新进入' },
    loggedOut: { title: '登录后继续训练', description: '登录后将返回当前训练' },
    describeError(code) {
      if (!UNAVAILABLE_CODES.includes(code)) return undefined
      return { state: 'forbidden', title: '训练暂不可进入', description: '训练尚未开放，或入口已更新' }
    },
    forbidden: { title: '当前期次暂不可进入', description: '您当前没有这个期次的有效学员身份。' },
    failed: { title: LOAD_FAILED },
    leavePage: leaveProgrammePage,
    reloadOnReturn: true,
  })
  watch(scene, (newScene) => {
    if (newScene) draft.mergeServerDraft(newScene.savedAnswers)
  })

  const submitAnswers = useSubmission({
    isSafeToResend: true, // Sending answers twice does no harm, because the server replaces the earlier ones.
    send: (sentAnswers: TrainingAnswers, signal) =>
      submitZarvicTraining({ ...getRequestParams(), answersJson: JSON.stringify(sentAnswers) }, { signal }),
    // After a lost response, looks for the answers on the server, so that the student needn't submit them again.
    lostResponseCheck: {
      async wasReceived(sentAnswers) {
        const savedScene = await getZarvicTraining(getRequestParams())
        const savedAnswers = parseAnswers(savedScene?.answersJson)
        return QUESTIONS.every(({ key }) => isSameText(savedAnswers[key], sentAnswers[key]))
      },
    },
    onRejected(rejection) {
      if (!openLoginIfRequired(rejection)) toast(getRejectionMessage(rejection, '提交失败，请稍后重试。'))
    },
    onSuccess() {
      // Not `sentAnswers`, which are trimmed: the text in the form would still count as changed. The student couldn't
      // edit it in the meantime.
      draft.markSaved(answers.value)
      isSubmitted.value = true
      toast('训练结果已保存')
      runLater(SUCCESS_MESSAGE_MS, leaveProgrammePage)
    },
  })

  async function submit() {
    const trimmedAnswers = trimAnswers(answers.value)
    const unansweredQuestion = QUESTIONS.find(({ key }) => !trimmedAnswers[key])
    if (unansweredQuestion) toast(`请手动填写“${unansweredQuestion.title}”`)
    else await submitAnswers(trimmedAnswers)
  }

  return {
    scene,
    pageState,
    runStateAction,
    draft,
    answers,
    isSubmitted,
    isSubmitting: submitAnswers.isLocked,
    submit,
  }
}

async function loadOwnStudentId(activityId: number): Promise<number> {
  const overview = await getZarvicLearningOverview({ activityId })
  const isSamePeriod = Number(overview?.activityId) === activityId // The server calls a period an activity.
  const studentId = isSamePeriod ? parseId(overview?.studentId) : 0
  if (!studentId) throw new ZarvicError(PERIOD_ACCESS_DENIED)
  return studentId
}
