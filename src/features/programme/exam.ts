import { toList } from '@/utils/lists'

interface Question {
  id: number | string
  type?: string
}

/** Leaves out questions of other types, which the app can't show. */
export const examQuestions = <Q extends Question>(questions?: Q[] | null): Q[] =>
  toList(questions).filter(({ type }) => type === 'select' || type === 'judgment')

/** The server expects an entry for every question, in the order of the paper, also for unanswered ones. */
export const submissionAnswers = <OptionId>(
  questions: Question[],
  selectedOptions: Record<Question['id'], OptionId[]>,
) =>
  examQuestions(questions).map(({ id }) => ({
    id,
    userAnswers: (selectedOptions[id] ?? []).map((optionId) => ({ id: optionId })),
  }))
