import { allowsMultipleAnswers, type Question } from './question'

/** The main button under a question. */
export interface QuestionButton {
  text: string
  /** The button ends the exam, the practice or the review, instead of going on with it. */
  endsSession: boolean
}

/** Returns `undefined` if there is no button, because a tap on an option is enough. */
export function getPracticeButton(
  question: Question,
  { isGraded, isLast }: { isGraded: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (isGraded) return isLast ? { text: '完成练习', endsSession: true } : { text: '下一题', endsSession: false }
  const needsConfirmation = allowsMultipleAnswers(question) && question.chosenLetters.length > 0
  return needsConfirmation ? { text: '确定', endsSession: false } : undefined
}

/**
 * Returns `undefined` if there is no button, because a tap on an option is enough. If the last question allows multiple
 * answers, the user has to confirm the answer before the paper can be submitted.
 */
export function getPaperButton(
  question: Question,
  { isConfirmed, isLast }: { isConfirmed: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (!question.chosenLetters.length) return undefined
  const needsConfirmation = allowsMultipleAnswers(question) && !(isLast && isConfirmed)
  if (needsConfirmation) return { text: '确定', endsSession: false }
  return isLast ? { text: '提交', endsSession: true } : undefined
}
