import { getQuestionnaireAnswer, getQuestionnaireCheck } from '@/apis/programme'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId, parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import { createQuestionnaireAnswers, INVALID_ANSWERS, restoreQuestionnaireAnswers, type Answer } from './answers'

const NO_TOPICS = 'EMPTY_QUESTIONNAIRE'

/** Loads a questionnaire, with the answers that the student has submitted earlier. */
export function useQuestionnairePage(query: Query) {
  const scope = parseScope(query)
  const wasSubmitted = query.finish === '1'
  const isEditableAfterSubmission = query.editableAfterSubmit === '1'
  const leavePage = () => backFromZarvic(resolveZarvicTabRoute('mine', query.activityId))
  /** For the back buttons. Does the same as the phone's back key, whereas `leavePage` always closes the page. */
  const goBack = useBackNavigation(leavePage)

  const {
    data: questionnaire,
    pageState,
    runStateAction,
  } = useProgrammePage({
    scope,
    async load(ids) {
      const { questionnaireId: id, activityId, scheduleId, zarvicContentId } = ids
      const response = await getQuestionnaireCheck({ id, activityId, scheduleId, zarvicContentId })
      const topics = toList(response?.questionnaireTopicPojoList)
      if (!topics.length) throw new ZarvicError(NO_TOPICS)
      const savedAnswers = wasSubmitted || isEditableAfterSubmission ? await loadSavedAnswers(ids, topics) : undefined
      return { ...response, topics, initialAnswers: savedAnswers ?? createQuestionnaireAnswers(topics) }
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

  return {
    scope,
    questionnaire,
    pageState,
    runStateAction,
    isOpenedReadonly: wasSubmitted && !isEditableAfterSubmission,
    leavePage,
    goBack,
  }
}
export type QuestionnairePage = ReturnType<typeof useQuestionnairePage>

function parseScope(query: Query) {
  // Some links don't contain the student.
  const studentId = parseId(query.studentId) || currentStudentId.get()
  const queryWithStudent = { ...query, studentId }
  return parseIds(queryWithStudent, 'activityId', 'studentId', 'zarvicContentId', 'scheduleId', 'questionnaireId')
}
type QuestionnaireScope = NonNullable<ReturnType<typeof parseScope>>

/** Resolves with `undefined` if the server has no answers of the student. */
export async function loadSavedAnswers(
  scope: QuestionnaireScope,
  topics: QuestionnaireQuestion[],
): Promise<Answer[] | undefined> {
  const response = await getQuestionnaireAnswer({ ...scope })
  return response?.content ? restoreQuestionnaireAnswers(topics, response.content) : undefined
}
