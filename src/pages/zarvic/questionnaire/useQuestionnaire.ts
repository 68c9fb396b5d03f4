import { computed, ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import {
  getQuestionnaireAnswer,
  getQuestionnaireCheck,
  saveQuestionnaireAnswer,
  updateZarvicContentProgress,
} from '@/apis/practice'
import type { QuestionnaireTopic } from '@/apis/records/practice'
import { NOT_IN_PERIOD, ZarvicError } from '@/features/programme/errors'
import { localDraft } from '@/features/programme/localDraft'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { askToQuit, useLeaveGuard } from '@/features/programme/useLeaveGuard'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { idOf, idsOf } from '@/features/programme/values'
import { useAction, useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { listOf } from '@/utils/lists'
import {
  createQuestionnaireAnswers,
  findMissingRequiredQuestion,
  restoreQuestionnaireAnswers,
  sameAnswers,
  UNREADABLE,
  type Answer,
} from './answers'

const ALREADY_ANSWERED = 350092
const NO_TOPICS = 'EMPTY_QUESTIONNAIRE'
export const EARLIER_STANDS = '此前已提交，以先前的答案为准'

export function useQuestionnaire(query: Query, showTopic: (at: number) => void) {
  const studentId = idOf(query.studentId) || storage.get('studentId')
  const scope = idsOf(
    { ...query, studentId },
    'activityId',
    'studentId',
    'zarvicContentId',
    'scheduleId',
    'questionnaireId',
  )
  const answeredBefore = query.finish === '1' || query.editableAfterSubmit === '1'
  const goBack = () => backFromZarvic(resolveZarvicTabRoute('mine', query.activityId))
  const later = useLater()

  const page = useProgrammePage({
    scope,
    async load(ids) {
      const { questionnaireId: id, activityId, scheduleId, zarvicContentId } = ids
      const form = await getQuestionnaireCheck({ id, activityId, scheduleId, zarvicContentId })
      const topics = listOf(form?.questionnaireTopicPojoList)
      if (!topics.length) throw new ZarvicError(NO_TOPICS)
      const content = answeredBefore && (await getQuestionnaireAnswer(ids))?.content
      const given = content ? restoreQuestionnaireAnswers(topics, content) : createQuestionnaireAnswers(topics)
      return { ...form, topics, given }
    },
    entry: { title: '问卷入口无效', description: '请从当前期次的学习安排重新进入' },
    guest: { title: '登录后填写问卷', description: '登录后将返回当前问卷，不会影响你的学习进度' },
    forbidden: { codes: NOT_IN_PERIOD, title: '暂时无法加载问卷', description: '请从您参加的家庭教育期次重新进入' },
    error: { title: '暂时无法加载问卷' },
    explain(_, { msg }) {
      if (msg === NO_TOPICS) return { state: 'empty', title: '问卷尚未配置', description: '班主任完成配置后即可填写' }
      return msg === UNREADABLE && { state: 'error', title: '历史答卷暂时无法读取' }
    },
    leave: goBack,
  })

  const answers = ref<Answer[]>([])
  const dirty = ref(false)
  /** The server holds what is on screen. */
  const saved = ref(false)
  /** The server already had other answers, and keeps them. */
  const superseded = ref(false)
  const readonly = ref(query.finish === '1' && query.editableAfterSubmit !== '1')
  const missing = ref(-1)
  const error = ref('')
  const draft = localDraft<Answer[]>('questionnaire', scope?.activityId, scope?.studentId, scope?.zarvicContentId)

  /** Answers are kept by their place, so those to another set of topics are of no use. */
  function begin(topics: QuestionnaireTopic[], given: Answer[]) {
    const kept = readonly.value ? undefined : draft.read()
    dirty.value = Array.isArray(kept) && kept.length === topics.length
    answers.value = dirty.value ? restoreQuestionnaireAnswers(topics, kept) : given
  }
  // A load after a new login must not take away what was filled in before it.
  watch(
    page.data,
    (form) => {
      const filledIn = (dirty.value || saved.value) && answers.value.length === form?.topics.length
      if (form && !filledIn) begin(form.topics, form.given)
    },
    { flush: 'sync' },
  )

  function answer(at: number, value: Answer) {
    answers.value = answers.value.map((old, i) => (i === at ? value : old))
    draft.write(answers.value)
    saved.value = false
    dirty.value = true
    error.value = ''
    if (missing.value === at) missing.value = -1
  }

  async function saveAnswers() {
    try {
      await saveQuestionnaireAnswer({ ...scope, content: JSON.stringify(answers.value) })
    } catch (failure) {
      if (!(failure instanceof RequestError && failure.code === ALREADY_ANSWERED)) throw failure
      const stored = restoreQuestionnaireAnswers(
        page.data.value!.topics,
        (await getQuestionnaireAnswer(scope!))?.content,
      )
      superseded.value = !sameAnswers(stored, answers.value)
      answers.value = stored
    }
    draft.remove()
    saved.value = true
    dirty.value = false
  }

  function isComplete(): boolean {
    missing.value = findMissingRequiredQuestion(page.data.value!.topics, answers.value)
    if (missing.value < 0) return true
    error.value = `请先完成第 ${missing.value + 1} 题`
    showTopic(missing.value)
    return false
  }

  /** In two steps, of which the second can be tried again alone. */
  const submit = useAction(async () => {
    if (!saved.value && !isComplete()) return
    error.value = ''
    try {
      if (!saved.value) await saveAnswers()
      await updateZarvicContentProgress(scope!.zarvicContentId, {
        activityId: scope!.activityId,
        completionStatus: 'COMPLETED',
      })
    } catch {
      error.value = saved.value
        ? '答案已保存，学习进度暂未同步，请点击重试。'
        : '提交未能完成，作答仍保留在当前页面，请稍后重试。'
      return
    }
    readonly.value = true
    if (superseded.value) return toast(EARLIER_STANDS)
    toast('问卷已提交', undefined, 'success')
    later(700, goBack)
  })

  const leave = useLeaveGuard({
    busy: () => submit.running.value,
    unsaved: () => dirty.value,
    confirm: () => askToQuit('退出问卷？', '尚未提交的作答不会保存。'),
    leave() {
      if (dirty.value) draft.remove()
      void goBack()
    },
  })

  const submitLabel = computed(() => {
    if (saved.value) return submit.running.value ? '正在同步进度' : '重试同步进度'
    return submit.running.value ? '正在提交' : '提交问卷'
  })
  return { ...page, answers, readonly, superseded, missing, error, submitLabel, answer, submit, leave }
}
