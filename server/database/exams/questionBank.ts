import type { CertExamQuestion, ExamOption } from '../../../src/apis/records/exams'
import { defineTable, type Database } from '../../core/database'
import type { Complete } from '../../core/endpoints'
import { seedQuestions, type Question } from './questionSeeds'

interface QuestionBank {
  /** Changes when the questions are replaced. */
  id: number
  questions: Question[]
  /** The latest answers of each user in practice, by user id and question id. */
  practiceAnswers: Map<number, Map<number, ExamOption[]>>
}

/** The questions for practice and for the papers of the online exam. */
export const getQuestionBank = defineTable((): QuestionBank => ({
  id: 1,
  questions: seedQuestions,
  practiceAnswers: new Map(),
}))

/** Replaces the questions, as the platform's staff may do at any time. All users start their practice again. */
export function replaceQuestions(db: Database) {
  const bank = getQuestionBank(db)
  bank.id++
  bank.questions = bank.questions.toReversed()
  bank.practiceAnswers.clear()
}

/** An answer is only right if it consists of all right options, and of no others. */
export function isAnswerRight({ rightOptions }: Question, chosenOptions: ExamOption[]) {
  const chosenIds = new Set(chosenOptions.map(({ id }) => Number(id)))
  return chosenIds.size === rightOptions.length && rightOptions.every(({ id }) => chosenIds.has(Number(id)))
}

/** Returns the question as the app receives it. */
export const toQuestionRow = ({ id, type, name, options, rightOptions }: Question): Complete<CertExamQuestion> => ({
  id,
  type,
  questionName: name,
  options: JSON.stringify(options),
  answers: JSON.stringify(rightOptions),
  userAnswers: undefined,
})
