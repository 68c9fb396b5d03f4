import { allowsMultipleAnswers, type Question } from './question'

/** The main button under a question. */
export interface QuestionButton {
  text: string
  /**
   * - `confirm`: the user has chosen all options of a question with multiple answers.
   * - `next`: opens the next question.
   * - `submit`: submits the paper.
   * - `leave`: closes the page after the last question.
   */
  action: 'confirm' | 'next' | 'submit' | 'leave'
}

/** Returns the main button in practice, or `undefined` if a tap on an option is enough. */
export function getPracticeButton(
  question: Question,
  { isGraded, isLast }: { isGraded: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (isGraded) return isLast ? { text: '完成练习', action: 'leave' } : { text: '下一题', action: 'next' }
  const needsConfirmation = allowsMultipleAnswers(question) && question.chosenLetters.length > 0
  return needsConfirmation ? { text: '确定', action: 'confirm' } : undefined
}

/**
 * Returns the main button in an exam, or `undefined` if a tap on an option is enough. If the last question allows
 * multiple answers, the user has to confirm the answer before the paper can be submitted.
 */
export function getPaperButton(
  question: Question,
  { isConfirmed, isLast }: { isConfirmed: boolean; isLast: boolean },
): QuestionButton | undefined {
  if (!question.chosenLetters.length) return undefined
  if (!isLast) return allowsMultipleAnswers(question) ? { text: '确定', action: 'next' } : undefined
  const needsConfirmation = allowsMultipleAnswers(question) && !isConfirmed
  return needsConfirmation ? { text: '确定', action: 'confirm' } : { text: '提交', action: 'submit' }
}
