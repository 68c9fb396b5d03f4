/** The endpoints for the questionnaire about the students' progress. Its content item has the type `SURVEY`. */

import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { QUESTIONNAIRE } from '../database/programme/resources'
import { findSubmission } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireOpenItem } from './access'
import { parseJsonField } from './jsonFields'

const ALREADY_ANSWERED_CODE = 350092

/**
 * Returns the user as a student, and the content item of the questionnaire, which has to be open. Each endpoint has
 * another field for the `questionnaireId`.
 */
const requireQuestionnaireItem = (call: Call, questionnaireId: string) =>
  requireOpenItem(
    call,
    call.fields.zarvicContentId,
    ({ type, resourceId }) => type === 'SURVEY' && resourceId === Number(questionnaireId),
  )

export default defineEndpoints({
  /** Returns the questions. */
  getQuestionnaireCheck: (call) => {
    requireQuestionnaireItem(call, call.fields.id)
    const { title, description, topics } = QUESTIONNAIRE
    return { title, description, questionnaireTopicPojoList: topics }
  },

  /** Returns the student's own answers, if there are any. */
  getQuestionnaireAnswer: (call) => {
    const studentItem = requireQuestionnaireItem(call, call.fields.questionnaireId)
    const submission = findSubmission(getStudyRecords(call.db).questionnaireAnswers, studentItem)
    return { content: submission && JSON.stringify(submission.answers) }
  },

  /**
   * Stores the student's answers. This doesn't complete the content item, since the endpoint comes from the older
   * practical classes. The app reports the completion with `updateZarvicContentProgress` afterwards.
   */
  saveQuestionnaireAnswer: (call) => {
    const { db, fields } = call
    const { student, contentItem } = requireQuestionnaireItem(call, fields.questionnaireId)
    const study = getStudyRecords(db)
    const hasAnswered = findSubmission(study.questionnaireAnswers, { student, contentItem }) !== undefined
    if (hasAnswered) return throwRejectionWithCode(ALREADY_ANSWERED_CODE, '问卷已提交，请勿重复提交')

    const answers = parseJsonField(fields.content)
    if (!Array.isArray(answers)) return rejectWithZarvicCode('ZV_REQUEST_INVALID')
    const lacksAnswer = QUESTIONNAIRE.topics.some(({ required }, index) => required && !isAnswered(answers[index]))
    if (lacksAnswer) return throwRejection('请完成必答题')
    study.questionnaireAnswers.push({ id: study.createId(), student, contentItem, submittedAt: db.now(), answers })
  },
})

/** Whether a question has an answer, which can be a text, a number or a list of options. */
function isAnswered(answer: unknown): boolean {
  if (Array.isArray(answer)) return answer.length > 0
  return String(answer ?? '').trim() !== ''
}
