import { getQuestionnaireAnswer, getQuestionnaireCheck } from '@/apis/programme'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import { leaveProgrammePage, getTabRoute } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId, parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { currentStudentId } from '@/store/currentClass'
import { toList } from '@/utils/lists'
import { createEmptyAnswers, INVALID_ANSWERS, parseStoredAnswers, type Answer } from './answers'

const EMPTY_QUESTIONNAIRE = 'EMPTY_QUESTIONNAIRE'

/** Loads a questionnaire, with the answers that the student has submitted earlier. */
export function useQuestionnairePage(query: Query) {
  const scope = parseQuestionnaireIds(query)
  const wasSubmitted = query.finish === '1'
  /** Whether the link lets the student answer a submitted questionnaire again. The app's own links don't. */
  const isEditableAfterSubmission = query.editableAfterSubmit === '1'
  const leavePage = () => leaveProgrammePage(getTabRoute('mine', query.activityId))
  /**
   * Runs when the student taps a back button. Like the phone's back key, this first closes what is open on the page,
   * such as a dialog.
   */
  const goBack = useBackNavigation(leavePage)

  const {
    data: questionnaire,
    pageState,
    runStateAction,
  } = useProgrammePage({
    scope,
    async load(ids) {
      const { questionnaireId, activityId, scheduleId, zarvicContentId } = ids
      const response = await getQuestionnaireCheck({ id: questionnaireId, activityId, scheduleId, zarvicContentId })
      const questions = toList(response?.questionnaireTopicPojoList)
      if (!response || !questions.length) throw new ZarvicError(EMPTY_QUESTIONNAIRE)

      const mayHaveSavedAnswers = wasSubmitted || isEditableAfterSubmission
      const savedAnswers = mayHaveSavedAnswers ? await loadSavedAnswers(ids, questions) : undefined
      const initialAnswers = savedAnswers ?? createEmptyAnswers(questions)
      return { title: response.title, description: response.description, questions, initialAnswers }
    },
    invalidEntry: { title: '问卷入口无效', description: '请从当前期次的学习安排重新进入' },
    loggedOut: { title: '登录后填写问卷', description: '登录后将返回当前问卷，不会影响你的学习进度' },
    forbidden: { title: '暂时无法加载问卷', description: '请从您参加的家庭教育期次重新进入' },
    failed: { title: '暂时无法加载问卷' },
    // The app itself throws these two errors, with the code as their message. `_code` is for the server's codes.
    describeError(_code, { msg }) {
      if (msg === EMPTY_QUESTIONNAIRE) {
        return { state: 'empty', title: '问卷尚未配置', description: '班主任完成配置后即可填写' }
      }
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
    isReadonlyLink: wasSubmitted && !isEditableAfterSubmission,
    leavePage,
    goBack,
  }
}
export type QuestionnairePage = ReturnType<typeof useQuestionnairePage>

function parseQuestionnaireIds(query: Query) {
  // Some links don't contain the student.
  const studentId = parseId(query.studentId) || currentStudentId.get()
  const queryWithStudent = { ...query, studentId }
  return parseIds(queryWithStudent, 'activityId', 'studentId', 'zarvicContentId', 'scheduleId', 'questionnaireId')
}
type QuestionnaireIds = NonNullable<ReturnType<typeof parseQuestionnaireIds>>

/** Loads the answers that the server has of the student. Resolves with `undefined` if there are none. */
export async function loadSavedAnswers(
  ids: QuestionnaireIds,
  questions: QuestionnaireQuestion[],
): Promise<Answer[] | undefined> {
  const response = await getQuestionnaireAnswer(ids)
  return response?.content ? parseStoredAnswers(questions, response.content) : undefined
}
