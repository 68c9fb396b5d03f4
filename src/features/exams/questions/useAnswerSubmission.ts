import { shallowReactive } from 'vue'
import { practiceCertUserAnswer } from '@/apis/certificate'
import { getUnshownMessage, requireData } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { getChosenOptions, type Question } from './question'
import type { QuestionBankStore } from './useQuestionBank'

/** A question of the bank that the user is practicing. */
export interface QuestionAttempt {
  /** The number of the question in the bank, counted from 1. */
  position: number
  question: Question
  /** Missing until the server has graded the answer. */
  verdict?: 'right' | 'wrong'
}

/** Sends the user's answers in practice to the server, which grades each of them at once. */
export function useAnswerSubmission(storeAnswer: QuestionBankStore['storeAnswer']) {
  /** The answers that the server is grading, by position. Meanwhile, the user may answer another question. */
  const pendingAttempts = shallowReactive(new Map<number, QuestionAttempt>())

  async function submitAnswer(attempt: QuestionAttempt) {
    const { position, question } = attempt
    if (pendingAttempts.has(position)) return
    pendingAttempts.set(position, attempt)
    /** False if the question bank was replaced meanwhile, because `useQuestionLoader` then clears the map. */
    const isStillPending = () => pendingAttempts.get(position) === attempt

    const userAnswer = JSON.stringify(getChosenOptions(question))
    try {
      const { isRight } = requireData(await practiceCertUserAnswer({ questionId: question.id, userAnswer }))
      if (!isStillPending()) return
      attempt.verdict = isRight ? 'right' : 'wrong'
      storeAnswer(position, { isRight, userAnswer })
    } catch (error) {
      toast(getUnshownMessage(error)) // Shows nothing if the user has already seen the message.
    } finally {
      if (isStillPending()) pendingAttempts.delete(position)
    }
  }

  return { pendingAttempts, submitAnswer }
}
