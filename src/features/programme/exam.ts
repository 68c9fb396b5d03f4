/** The questions of the final exam, and the answers as the server expects them. */

import type { ItemId } from '@/apis/records/common'
import { toList } from '@/utils/lists'

interface Question {
  id: ItemId
  type?: string
}

/** The answer to one question: the ids of the question and of the selected options. */
export interface ExamAnswer {
  id: ItemId
  userAnswers: Array<{ id: ItemId }>
}

/** Leaves out questions of types that the app can't show. */
export const keepSupportedQuestions = <Q extends Question>(questions?: Q[] | null): Q[] =>
  toList(questions).filter(({ type }) => type === 'select' || type === 'judgment')

/**
 * Returns one entry for each question, in the order of the paper. The server also expects entries without an answer.
 */
export const createExamAnswers = (questions: Question[], selectedOptions: Record<ItemId, ItemId[]>): ExamAnswer[] =>
  keepSupportedQuestions(questions).map(({ id }) => ({
    id,
    userAnswers: (selectedOptions[id] ?? []).map((optionId) => ({ id: optionId })),
  }))

// The platform's names for these functions.
export { keepSupportedQuestions as examQuestions, createExamAnswers as submissionAnswers }
