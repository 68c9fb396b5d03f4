/** The mock server's questions for practice and for the papers of the online exam. */

import type { CertExamQuestion, ExamOption } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import type { Complete } from '../../core/endpoints'
import type { ExamResult } from './candidateRecord'
import { INITIAL_QUESTIONS, type Question } from './questionSeeds'

/** A user's latest answers in practice. */
export type AnswersByQuestionId = Map<number, ExamOption[]>

interface QuestionBank {
  /** Changes when the questions are replaced. */
  id: number
  questions: Question[]
  /** Each user's answers, by user id. */
  practiceAnswers: Map<number, AnswersByQuestionId>
}

export const QUESTIONS_PER_PAPER = 10

export const getQuestionBank = defineTable((): QuestionBank => ({
  id: 1,
  questions: INITIAL_QUESTIONS,
  practiceAnswers: new Map(),
}))

/** Replaces the questions, as the platform's staff may do at any time. All users start their practice again. */
export function replaceQuestions(db: Database) {
  const bank = getQuestionBank(db)
  bank.id++
  bank.questions = bank.questions.toReversed() // There are no other questions, but the order shows which bank it is.
  bank.practiceAnswers.clear()
}

/**
 * Returns the questions of a user's paper. The first paper has the index 0. The 30 questions of the bank are enough for
 * three papers. After those, the first one comes again.
 */
export function getPaperQuestions(db: Database, paperIndex: number): Question[] {
  const { questions } = getQuestionBank(db)
  const start = (paperIndex * QUESTIONS_PER_PAPER) % questions.length
  return questions.slice(start, start + QUESTIONS_PER_PAPER)
}

/** Whether the user has chosen all right options, and no others. */
export function isAnswerRight({ rightOptions }: Question, chosenOptions: ExamOption[]) {
  const chosenIds = new Set(chosenOptions.map(({ id }) => Number(id)))
  return chosenIds.size === rightOptions.length && rightOptions.every(({ id }) => chosenIds.has(Number(id)))
}

/** Calculates the score of a paper. `answers` contains the chosen options for each question, in the same order. */
export function gradePaper(questions: Question[], answers: ExamOption[][]): ExamResult {
  const wrongAnswers = questions
    .map((question, index) => ({ question, chosenOptions: answers[index] }))
    .filter(({ question, chosenOptions }) => !isAnswerRight(question, chosenOptions))
  const rightCount = questions.length - wrongAnswers.length
  return { score: Math.round((100 * rightCount) / questions.length), wrongAnswers }
}

/** Returns the question as the app receives it. */
export function toQuestionResponse(question: Question): Complete<CertExamQuestion> {
  return {
    id: question.id,
    type: question.type,
    questionName: question.text,
    options: JSON.stringify(question.options),
    answers: JSON.stringify(question.rightOptions), // The app shows them after the user's answer.
    userAnswers: undefined, // Responses have to list every field, even an undefined one: see `Complete`.
  }
}
