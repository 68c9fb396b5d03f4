/*
 * Runs one questionnaire page from loading to completion. Loaded topics and initial answers reach
 * a watcher, which fits the stored draft to them. From then on `answers` picks between the draft
 * and `acceptedAnswers`, and edits go back into the draft. `acceptedAnswers` is the shared switch:
 * while it is unset, `submit` validates and sends. Once it is set, by the submission callbacks or
 * a readonly load, only the progress update remains.
 */
import { computed, ref, watch } from 'vue'
import { mayHaveSucceeded } from '@/apis/http'
import {
  getQuestionnaireAnswer,
  getQuestionnaireCheck,
  saveQuestionnaireAnswer,
  updateZarvicContentProgress,
} from '@/apis/practice'
import type { QuestionnaireTopic } from '@/apis/records/practice'
import { ALREADY_SUBMITTED_MESSAGE, STORAGE_FULL_MESSAGE, ZarvicError } from '@/features/programme/errors'
import { backFromZarvic, openLoginIfRequired, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId, parseIds } from '@/features/programme/values'
import { useAction, useDraft, useSubmission, usePageTimeout } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import {
  areSameAnswers,
  createQuestionnaireAnswers,
  findMissingRequiredQuestion,
  INVALID_ANSWERS,
  restoreQuestionnaireAnswers,
  type Answer,
} from './answers'

/**
 * `load` throws this as the error message, and `describeError` recognises it there to show the
 * empty state instead of a general failure.
 */
const NO_TOPICS = 'EMPTY_QUESTIONNAIRE'
/** The server's code for a second submission. It keeps the first one. */
const ALREADY_ANSWERED = 350092

/** A questionnaire, which can be submitted once. `scrollToTopic` shows the topic with this index. */
export function useQuestionnaire(query: Query, scrollToTopic: (index: number) => void) {
  // A student id that is missing from the link or parses to a falsy value falls back to the
  // current student.
  const studentId = parseId(query.studentId) || currentStudentId.get()
  const scope = parseIds(
    { ...query, studentId },
    'activityId',
    'studentId',
    'zarvicContentId',
    'scheduleId',
    'questionnaireId',
  )
  // `finish=1` alone makes the page readonly. With `editableAfterSubmit=1` as well, the saved
  // answers are still loaded, but the user can change them.
  const wasSubmitted = query.finish === '1'
  const isEditable = query.editableAfterSubmit === '1'
  const leavePage = () => backFromZarvic(resolveZarvicTabRoute('mine', query.activityId))
  const goBack = useBackNavigation(leavePage)
  const runLater = usePageTimeout()

  const page = useProgrammePage({
    scope,
    async load(ids) {
      const { questionnaireId: id, activityId, scheduleId, zarvicContentId } = ids
      const questionnaire = await getQuestionnaireCheck({ id, activityId, scheduleId, zarvicContentId })
      const topics = toList(questionnaire?.questionnaireTopicPojoList)
      if (!topics.length) throw new ZarvicError(NO_TOPICS)
      // `topics` is passed explicitly because this load's result isn't in `page.data` yet, which
      // is where the default parameter looks.
      const savedAnswers = wasSubmitted || isEditable ? await loadSavedAnswers(topics) : undefined
      return { ...questionnaire, topics, initialAnswers: savedAnswers ?? createQuestionnaireAnswers(topics) }
    },
    invalidEntry: { title: '问卷入口无效', description: '请从当前期次的学习安排重新进入' },
    loggedOut: { title: '登录后填写问卷', description: '登录后将返回当前问卷，不会影响你的学习进度' },
    forbidden: { title: '暂时无法加载问卷', description: '请从您参加的家庭教育期次重新进入' },
    failed: { title: '暂时无法加载问卷' },
    describeError(_, { msg }) {
      if (msg === NO_TOPICS) return { state: 'empty', title: '问卷尚未配置', description: '班主任完成配置后即可填写' }
      if (msg === INVALID_ANSWERS) return { state: 'error', title: '历史答卷暂时无法读取' }
      return undefined
    },
    leavePage,
  })

  // Without a valid scope there is no key, so the draft belongs to no questionnaire.
  const getDraftKey = () => (scope ? `questionnaire:${scope.activityId}:${scope.zarvicContentId}` : undefined)
  const draft = useDraft<Answer[]>(getDraftKey, () => [])
  const isReadonly = ref(wasSubmitted && !isEditable)
  /** The answers that the server has accepted. `undefined` while the user is still answering. */
  const acceptedAnswers = ref<Answer[]>()
  /** The server has earlier answers, for example from another phone, and has ignored those from this page. */
  const isSuperseded = ref(false)
  const hasUnsentDraft = computed(() => acceptedAnswers.value !== undefined && draft.value.value.length > 0)
  const showsDraft = ref(false)
  // The order matters: a draft that the user chose to see comes first, then the accepted answers,
  // then the draft as the normal case while answering.
  const answers = computed(() => {
    if (showsDraft.value) return draft.value.value
    return acceptedAnswers.value ?? draft.value.value
  })
  /** The required topic that the user has left out, or -1. */
  const missingIndex = ref(-1)
  const errorMessage = ref('')

  // The synchronous flush adapts the draft while `page.data` is being assigned, so nothing can
  // render new topics with answers that belong to the previous ones.
  watch(
    page.data,
    (questionnaire) => {
      if (!questionnaire) return
      const { topics, initialAnswers } = questionnaire
      // A draft of 4 answers for 5 topics is dropped. An empty draft never fits either, because
      // `load` rejects a questionnaire without topics.
      const draftAnswers = draft.value.value
      // Answers belong to their topics by position, so a draft for other topics is useless.
      if (draftAnswers.length !== topics.length) draft.clear()
      else draft.value.value = restoreQuestionnaireAnswers(topics, draftAnswers)
      if (!isReadonly.value) draft.mergeServerDraft(initialAnswers)
      else if (!acceptedAnswers.value) showAcceptedAnswers(initialAnswers)
    },
    { flush: 'sync' },
  )

  function setAnswer(index: number, newAnswer: Answer) {
    // Copies the displayed answers rather than the draft, which may have been cleared on
    // acceptance. This must run before `acceptedAnswers` is reset, or `answers` would fall back to
    // that empty draft and the edit would be lost.
    draft.value.value = answers.value.map((answer, i) => (i === index ? newAnswer : answer))
    // Makes the next `submit` validate and send again instead of only updating the progress.
    acceptedAnswers.value = undefined
    errorMessage.value = ''
    if (missingIndex.value === index) missingIndex.value = -1
  }

  /** Shows the answers that the server has. The draft is kept if it contains others. */
  function showAcceptedAnswers(newAcceptedAnswers: Answer[]) {
    const hasDraft = draft.value.value.length > 0
    // Compare before clearing: after `draft.clear()` there would be nothing left to compare with.
    // An empty draft never counts as superseded.
    isSuperseded.value = hasDraft && !areSameAnswers(newAcceptedAnswers, draft.value.value)
    acceptedAnswers.value = newAcceptedAnswers
    if (!isSuperseded.value) draft.clear()
  }

  async function loadSavedAnswers(
    topics: QuestionnaireTopic[] = page.data.value!.topics,
  ): Promise<Answer[] | undefined> {
    const response = await getQuestionnaireAnswer(scope!)
    return response?.content ? restoreQuestionnaireAnswers(topics, response.content) : undefined
  }

  /**
   * Loads the answers that the server has kept instead of `rejectedAnswers`. If it has none that can be read,
   * `rejectedAnswers` count as accepted. Resolves with `undefined` if there is no connection.
   */
  async function loadEarlierAnswers(rejectedAnswers: Answer[]): Promise<Answer[] | undefined> {
    try {
      return (await loadSavedAnswers()) ?? rejectedAnswers
    } catch (error) {
      // With `undefined`, `onRejected` accepts nothing and shows the error, so the user can submit
      // again.
      return mayHaveSucceeded(error) ? undefined : rejectedAnswers
    }
  }

  const submission = useSubmission({
    isUnique: true,
    send: (sentAnswers: Answer[], signal) =>
      saveQuestionnaireAnswer({ ...scope, content: JSON.stringify(sentAnswers) }, { signal }),
    receiptCheck: {
      async wasReceived(sentAnswers) {
        const savedAnswers = await loadSavedAnswers()
        return savedAnswers !== undefined && areSameAnswers(savedAnswers, sentAnswers)
      },
    },
    async onRejected(rejection, sentAnswers) {
      // `acceptedAnswers` stays unset here, so `submit` stops after the login has been opened.
      if (openLoginIfRequired(rejection)) return
      const earlierAnswers = rejection.code === ALREADY_ANSWERED ? await loadEarlierAnswers(sentAnswers) : undefined
      if (earlierAnswers) showAcceptedAnswers(earlierAnswers)
      else errorMessage.value = '提交未能完成，作答仍保留在当前页面，请稍后重试。'
    },
    onSuccess: showAcceptedAnswers,
  })

  function validate(): boolean {
    // The index counts from 0 and the message from 1: a result of 2 marks the third topic and asks
    // for question 3.
    missingIndex.value = findMissingRequiredQuestion(page.data.value!.topics, answers.value)
    if (missingIndex.value < 0) return true
    errorMessage.value = `请先完成第 ${missingIndex.value + 1} 题`
    scrollToTopic(missingIndex.value)
    return false
  }

  /**
   * Submits the answers, and then marks the questionnaire as completed. If only the second step fails, a retry skips
   * the first.
   */
  const submit = useAction(async () => {
    if (!acceptedAnswers.value && !validate()) return
    errorMessage.value = ''
    if (!acceptedAnswers.value) await submission(answers.value)
    // A rejected submission may leave this unset, and progress must not be reported for answers
    // that the server hasn't accepted.
    if (!acceptedAnswers.value) return
    try {
      await updateZarvicContentProgress(scope!.zarvicContentId, {
        activityId: scope!.activityId,
        completionStatus: 'COMPLETED',
      })
    } catch {
      // `acceptedAnswers` stays set, so the next tap goes straight to the progress update.
      errorMessage.value = '答案已保存，学习进度暂未同步，请点击重试。'
      return
    }
    // Set only after the progress update has succeeded, since a readonly page has nothing left to
    // retry.
    isReadonly.value = true
    // Returns before the delayed `leavePage`, so the page stays open on the answers that the
    // server kept.
    if (isSuperseded.value) return toast(ALREADY_SUBMITTED_MESSAGE)
    toast('问卷已提交', undefined, 'success')
    runLater(700, leavePage)
  })

  const submitLabel = computed(() => {
    if (acceptedAnswers.value) return submit.isRunning.value ? '正在同步进度' : '重试同步进度'
    return submit.isRunning.value ? '正在提交' : '提交问卷'
  })
  return {
    ...page,
    answers,
    setAnswer,
    isReadonly,
    isSuperseded,
    hasUnsentDraft,
    showsDraft,
    discardDraft() {
      // Switches back to the accepted answers first, so that `answers` doesn't read the emptied
      // draft.
      showsDraft.value = false
      draft.clear()
    },
    missingIndex,
    errorMessage: computed(() => errorMessage.value || (draft.isStorageFull.value ? STORAGE_FULL_MESSAGE : '')),
    submitLabel,
    submit,
    goBack,
  }
}
