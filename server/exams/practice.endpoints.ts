/**
 * The endpoints for practicing with the question bank. The mock server grades each answer immediately, and stores the
 * latest one for each question.
 */

import {
  PRACTICE_STATUS,
  type ExamOption,
  type PracticeEntry,
  type PracticeQuestion,
} from '../../src/apis/records/exams'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import {
  getQuestionBank,
  isAnswerRight,
  toQuestionResponse,
  type AnswersByQuestionId,
} from '../database/exams/questionBank'
import type { Question } from '../database/exams/questionSeeds'
import { parseRecordList } from './parseRecordList'

/**
 * Responses have to list every field, even an undefined one: see `Complete`. So each response starts with these fields,
 * and replaces those that it needs.
 */
const EMPTY_QUESTION_RESPONSE: Complete<PracticeQuestion> = {
  id: undefined,
  type: undefined,
  questionName: undefined,
  options: undefined,
  answers: undefined,
  userAnswers: undefined,
  questionBankChange: undefined,
  last: undefined,
}

/** Returns the map in which the user's answers are stored. */
function getPracticeAnswers({ db, requireUser }: Call): AnswersByQuestionId {
  return getOrCreate(getQuestionBank(db).practiceAnswers, requireUser().userId, () => new Map())
}

function toPracticeEntry(question: Question, answer: ExamOption[] | undefined): Complete<PracticeEntry> {
  if (!answer) return { status: PRACTICE_STATUS.UNANSWERED, isRight: undefined, userAnswer: undefined }
  return {
    status: PRACTICE_STATUS.ANSWERED,
    isRight: isAnswerRight(question, answer),
    userAnswer: JSON.stringify(answer),
  }
}

export default defineEndpoints({
  /** How the user has answered each question so far. */
  practiceCertQuestionList: (call) => {
    const { id, questions } = getQuestionBank(call.db)
    const answers = getPracticeAnswers(call)
    const entries = questions.map((question) => toPracticeEntry(question, answers.get(question.id)))
    // Positions are counted from 1. Without any answer, the last answered position is 0.
    const lastAnsweredPosition = entries.findLastIndex(({ status }) => status === PRACTICE_STATUS.ANSWERED) + 1
    return {
      userExamQuestionList: entries,
      count: questions.length,
      questionBankId: id,
      // This position is after the end if the last question has been answered. The app then starts again.
      userAnswerIndex: lastAnsweredPosition + 1,
      rightCount: entries.filter(({ isRight }) => isRight === true).length,
      wrongCount: entries.filter(({ isRight }) => isRight === false).length,
    }
  },

  /** One question of the bank. */
  practiceCertQuestionDetail: ({ db, fields, requireUser }) => {
    requireUser() // Practice requires a login.
    const { id, questions } = getQuestionBank(db)
    const wasBankReplaced = Number(fields.questionBankId) !== id
    if (wasBankReplaced) return { ...EMPTY_QUESTION_RESPONSE, questionBankChange: true }
    const position = Number(fields.index)
    const question = questions[position - 1]
    // `last` means that the position is after the last question.
    if (!question) return { ...EMPTY_QUESTION_RESPONSE, last: true }
    return { ...EMPTY_QUESTION_RESPONSE, ...toQuestionResponse(question) }
  },

  /** Grades an answer and stores it. */
  practiceCertUserAnswer: (call) => {
    const { questionId, userAnswer } = call.fields
    const { questions } = getQuestionBank(call.db)
    const question = questions.find(({ id }) => id === Number(questionId)) ?? throwRejection('题目不存在')
    const answer = parseRecordList<ExamOption>(userAnswer)
    getPracticeAnswers(call).set(question.id, answer)
    return { isRight: isAnswerRight(question, answer) }
  },
})
