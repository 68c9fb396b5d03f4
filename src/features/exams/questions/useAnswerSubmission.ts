import { shallowReactive } from 'vue'
import { practiceCertUserAnswer } from '@/apis/certificate'
import { getMessageToShow, requireData } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { getChosenOptions, type Question } from './question'
import type { QuestionBankStore } from './useQuestionBank'

/** A question that the user answers in practice. The object is reactive, so that the page shows the verdict. */
export interface QuestionAttempt {
  /** The number of the question in the bank, counted from 1. */
  position: number
  question: Question
  /** Missing until the server has graded the answer. */
  verdict?: 'right' | 'wrong'
}

export type AnswerSubmission = ReturnType<typeof useAnswerSubmission>

/** Sends the user's answers in practice to the server, which grades each of them immediately. */
export function useAnswerSubmission(storeAnswer: QuestionBankStore['storeAnswer']) {
  /** The answers that the server is grading, by position. Meanwhile, the user may answer another question. */
  const pendingAttempts = shallowReactive(new Map<number, QuestionAttempt>())

  /** Stores the server's verdict in `attempt`. Does nothing while the server is grading an answer to this question. */
  async function submitAnswer(attempt: QuestionAttempt) {
    const { position, question } = attempt
    if (pendingAttempts.has(position)) return
    pendingAttempts.set(position, attempt)
    /** Whether the page still waits for this answer's verdict, which ends with `ignorePendingAnswers`. */
    const isStillPending = () => pendingAttempts.get(position) === attempt

    const userAnswer = JSON.stringify(getChosenOptions(question))
    try {
      const { isRight } = requireData(await practiceCertUserAnswer({ questionId: question.id, userAnswer }))
      if (!isStillPending()) return
      attempt.verdict = isRight ? 'right' : 'wrong'
      storeAnswer(position, { isRight, userAnswer })
    } catch (error) {
      toast(getMessageToShow(error)) // Shows nothing if the user has already seen the message.
    } finally {
      if (isStillPending()) pendingAttempts.delete(position)
    }
  }

  return {
    submitAnswer,
    /** Returns the attempt at this position if the server is still grading its answer. */
    findPendingAttempt: (position: number) => pendingAttempts.get(position),
    /** Call this when the question bank was replaced. Verdicts on answers to the old questions no longer count. */
    ignorePendingAnswers: () => pendingAttempts.clear(),
  }
}
