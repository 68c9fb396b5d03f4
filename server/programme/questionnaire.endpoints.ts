import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { QUESTIONNAIRE } from '../database/programme/resources'
import { findSubmission } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireOpenContent, throwCode } from './access'
import { parseJsonField } from './jsonFields'

/** The questionnaire about the students' progress. Its content item has the type `SURVEY`. */

const ALREADY_ANSWERED = 350092

const requireQuestionnaire = (call: Call, questionnaireId: string) =>
  requireOpenContent(
    call,
    call.fields.zarvicContentId,
    ({ type, resourceId }) => type === 'SURVEY' && resourceId === Number(questionnaireId),
  )

export default defineEndpoints({
  getQuestionnaireCheck: (call) => {
    requireQuestionnaire(call, call.fields.id)
    const { title, description, topics } = QUESTIONNAIRE
    return { title, description, questionnaireTopicPojoList: topics }
  },

  getQuestionnaireAnswer: (call) => {
    const questionnaire = requireQuestionnaire(call, call.fields.questionnaireId)
    const submission = findSubmission(getStudyRecords(call.db).questionnaireAnswers, questionnaire)
    return { content: submission && JSON.stringify(submission.answers) }
  },

  /**
   * This doesn't complete the content item, since the endpoint comes from the older practical classes. The app reports
   * the completion with `updateZarvicContentProgress` afterwards.
   */
  saveQuestionnaireAnswer: (call) => {
    const { db, fields } = call
    const { student, content } = requireQuestionnaire(call, fields.questionnaireId)
    const study = getStudyRecords(db)
    const hasAnswered = findSubmission(study.questionnaireAnswers, { student, content }) !== undefined
    if (hasAnswered) rejectWithCode(ALREADY_ANSWERED, '问卷已提交，请勿重复提交')

    const answers = parseJsonField(fields.content)
    if (!Array.isArray(answers)) return throwCode('ZV_REQUEST_INVALID')
    const isAnswered = (topicIndex: number) => String(answers[topicIndex] ?? '').trim() !== ''
    const isComplete = QUESTIONNAIRE.topics.every(({ required }, index) => !required || isAnswered(index))
    if (!isComplete) rejectRequest('请完成必答题')
    study.questionnaireAnswers.push({ id: study.createId(), student, content, submittedAt: db.now(), answers })
  },
})
