import type { CertExamQuestion, ExamOption } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import type { Complete } from '../../core/endpoints'
import type { ExamResult } from './candidateRecord'
import { INITIAL_QUESTIONS, type Question } from './questionSeeds'

interface QuestionBank {
  /** Changes when the questions are replaced. */
  id: number
  questions: Question[]
  /** The latest answers of each user in practice, by user id and question id. */
  practiceAnswers: Map<number, Map<number, ExamOption[]>>
}

export const QUESTIONS_PER_PAPER = 10

/** The questions for practice and for the papers of the online exam. */
export const getQuestionBank = defineTable((): QuestionBank => ({
  id: 1,
  questions: INITIAL_QUESTIONS,
  practiceAnswers: new Map(),
}))

/** Replaces the questions, as the platform's staff may do at any time. All users start their practice again. */
export function replaceQuestions(db: Database) {
  const bank = getQuestionBank(db)
  bank.id++
  bank.questions = bank.questions.toReversed() // Another order is enough to tell the new bank from the old one.
  bank.practiceAnswers.clear()
}

/**
 * Returns the questions of a user's paper. The first paper has the index 0. Each paper continues in the bank where the
 * previous one has ended, and after the last question, the bank starts again.
 */
export function getPaperQuestions(db: Database, paperIndex: number): Question[] {
  const { questions } = getQuestionBank(db)
  const start = (paperIndex * QUESTIONS_PER_PAPER) % questions.length
  return questions.slice(start, start + QUESTIONS_PER_PAPER)
}

/** An answer is only right if it consists of all right options, and of no others. */
export function isAnswerRight({ rightOptions }: Question, chosenOptions: ExamOption[]) {
  const chosenIds = new Set(chosenOptions.map(({ id }) => Number(id)))
  return chosenIds.size === rightOptions.length && rightOptions.every(({ id }) => chosenIds.has(Number(id)))
}

/** `answers` contains the chosen options for each question of the paper, in its order. */
export function gradePaper(questions: Question[], answers: ExamOption[][]): ExamResult {
  const wrongAnswers = questions
    .map((question, index) => ({ question, chosenOptions: answers[index] }))
    .filter(({ question, chosenOptions }) => !isAnswerRight(question, chosenOptions))
  const rightCount = questions.length - wrongAnswers.length
  return { score: Math.round((100 * rightCount) / questions.length), wrongAnswers }
}

/** Returns the question as the app receives it. */
export const toQuestionResponse = ({
  id,
  type,
  name,
  options,
  rightOptions,
}: Question): Complete<CertExamQuestion> => ({
  id,
  type,
  questionName: name,
  options: JSON.stringify(options),
  answers: JSON.stringify(rightOptions),
  userAnswers: undefined,
})
