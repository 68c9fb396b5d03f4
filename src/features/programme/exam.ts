import { listOf } from '@/utils/lists'

interface Question {
  id: number | string
  type?: string
}

/** The questions that can be answered by choosing. */
export const examQuestions = <Q extends Question>(questions?: Q[] | null): Q[] =>
  listOf(questions).filter(({ type }) => type === 'select' || type === 'judgment')

/** A row for every question, answered or not, in the paper's order. */
export const submissionAnswers = <Option>(questions: Question[], chosen: Record<Question['id'], Option[]>) =>
  examQuestions(questions).map(({ id }) => ({ id, userAnswers: (chosen[id] ?? []).map((option) => ({ id: option })) }))
