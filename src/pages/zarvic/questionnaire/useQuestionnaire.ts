import { computed, ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import {
  getQuestionnaireAnswer,
  getQuestionnaireCheck,
  saveQuestionnaireAnswer,
  updateZarvicContentProgress,
} from '@/apis/practice'
import { EARLIER_STANDS, NO_ROOM, NOT_IN_PERIOD, ZarvicError } from '@/features/programme/errors'
import { backFromZarvic, leadsToLogin, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useWayOut } from '@/features/programme/useWayOut'
import { idOf, idsOf } from '@/features/programme/values'
import { useAction, useDraft, useHandIn, useLater } from '@/habits'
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

const NO_TOPICS = 'EMPTY_QUESTIONNAIRE'
const ALREADY_ANSWERED = 350092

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
  const leave = useWayOut(goBack)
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

  const about = `questionnaire:${scope?.activityId}:${scope?.zarvicContentId}`
  const draft = useDraft<Answer[]>(
    () => (scope ? about : undefined),
    () => [],
  )
  const readonly = ref(query.finish === '1' && query.editableAfterSubmit !== '1')
  /** What the server holds, once it is on screen. */
  const saved = ref<Answer[]>()
  /** The server already had other answers, and keeps them. */
  const superseded = ref(false)
  /** Those that were written here can still be looked at. */
  const unsent = computed(() => saved.value !== undefined && draft.value.value.length > 0)
  const showsUnsent = ref(false)
  const answers = computed(() => (showsUnsent.value ? undefined : saved.value) ?? draft.value.value)
  const missing = ref(-1)
  const error = ref('')

  watch(
    page.data,
    (form) => {
      if (!form) return
      // Answers are kept by their place, so those to another set of topics are of no use.
      const kept = draft.value.value
      if (kept.length !== form.topics.length) draft.clear()
      else draft.value.value = restoreQuestionnaireAnswers(form.topics, kept)
      if (!readonly.value) draft.meet(form.given)
      else if (!saved.value) stands(form.given)
    },
    { flush: 'sync' },
  )

  function answer(at: number, value: Answer) {
    draft.value.value = answers.value.map((old, i) => (i === at ? value : old))
    saved.value = undefined
    error.value = ''
    if (missing.value === at) missing.value = -1
  }

  /** The server has this for good. What was written here stays, if it is something else. */
  function stands(found: Answer[]) {
    superseded.value = draft.value.value.length > 0 && !sameAnswers(found, draft.value.value)
    saved.value = found
    if (!superseded.value) draft.clear()
  }

  async function stored(): Promise<Answer[] | undefined> {
    const content = (await getQuestionnaireAnswer(scope!))?.content
    return content ? restoreQuestionnaireAnswers(page.data.value!.topics, content) : undefined
  }

  /** What the server kept of an earlier try. Where that can't be read, the answers count as given; a lost network tells nothing. */
  const standing = (given: Answer[]) =>
    stored().then(
      (found) => found ?? given,
      (failure) => (failure instanceof RequestError && failure.lost ? undefined : given),
    )

  const save = useHandIn({
    single: true,
    send: (given: Answer[], signal) =>
      saveQuestionnaireAnswer({ ...scope, content: JSON.stringify(given) }, { signal }),
    async arrived(given) {
      const found = await stored()
      return Boolean(found && sameAnswers(found, given))
    },
    async refused(refusal, given) {
      if (leadsToLogin(refusal)) return
      const found = refusal.code === ALREADY_ANSWERED ? await standing(given) : undefined
      if (found) stands(found)
      else error.value = '提交未能完成，作答仍保留在当前页面，请稍后重试。'
    },
    done: stands,
  })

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
    if (!saved.value) await save(answers.value)
    if (!saved.value) return
    try {
      await updateZarvicContentProgress(scope!.zarvicContentId, {
        activityId: scope!.activityId,
        completionStatus: 'COMPLETED',
      })
    } catch {
      error.value = '答案已保存，学习进度暂未同步，请点击重试。'
      return
    }
    readonly.value = true
    if (superseded.value) return toast(EARLIER_STANDS)
    toast('问卷已提交', undefined, 'success')
    later(700, goBack)
  })

  const submitLabel = computed(() => {
    if (saved.value) return submit.running.value ? '正在同步进度' : '重试同步进度'
    return submit.running.value ? '正在提交' : '提交问卷'
  })
  return {
    ...page,
    answers,
    readonly,
    superseded,
    unsent,
    showsUnsent,
    dropUnsent() {
      showsUnsent.value = false
      draft.clear()
    },
    missing,
    error: computed(() => error.value || (draft.unkept.value ? NO_ROOM : '')),
    submitLabel,
    answer,
    submit,
    leave,
  }
}
