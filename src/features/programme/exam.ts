/** The questions of the final exam, and the answers as the server expects them. */

import { toList } from '@/utils/lists'

interface Question {
  id: number | string
  type?: string
}

/** Leaves out questions of types that the app can't show. */
export const examQuestions = <Q extends Question>(questions?: Q[] | null): Q[] =>
  toList(questions).filter(({ type }) => type === 'select' || type === 'judgment')

/**
 * Returns one entry for each question, in the order of the paper. The server also expects entries without an answer.
 */
export const submissionAnswers = <OptionId>(
  questions: Question[],
  selectedOptions: Record<Question['id'], OptionId[]>,
) =>
  examQuestions(questions).map(({ id }) => ({
    id,
    userAnswers: (selectedOptions[id] ?? []).map((optionId) => ({ id: optionId })),
  }))
