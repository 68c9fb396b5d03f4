import { reactive } from 'vue'
import { practiceCertUserAnswer } from '@/apis/certificate'
import { getUnshownMessage, requireData } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { getChosenOptions, type Question } from './question'
import type { QuestionBank } from './useQuestionBank'

/** A question of the bank that the user is practicing. */
export interface PracticeStep {
  /** The number of the question in the bank, counted from 1. */
  position: number
  question: Question
  /** Missing until the server has judged the answer. */
  verdict?: 'right' | 'wrong'
}

/** The `status` of a question in the bank that the user has answered. */
const ANSWERED = 1

/** Sends the user's answers in practice to the server, which judges each of them at once. */
export function useJudgement(updateEntry: QuestionBank['updateEntry']) {
  /**
   * The questions whose answers the server is judging, by position. Meanwhile, the user may answer another question.
   */
  const pendingSteps = reactive(new Map<number, PracticeStep>())

  async function submitAnswer(step: PracticeStep) {
    const { position, question } = step
    if (pendingSteps.has(position)) return
    pendingSteps.set(position, step)
    /** False if the question bank was replaced in the meantime. */
    const isStillPending = () => pendingSteps.get(position) === step

    const userAnswer = JSON.stringify(getChosenOptions(question))
    try {
      const { isRight } = requireData(await practiceCertUserAnswer({ questionId: question.id, userAnswer }))
      if (!isStillPending()) return
      step.verdict = isRight ? 'right' : 'wrong'
      updateEntry(position, { status: ANSWERED, isRight, userAnswer })
    } catch (error) {
      toast(getUnshownMessage(error))
    } finally {
      if (isStillPending()) pendingSteps.delete(position)
    }
  }

  return { pendingSteps, submitAnswer }
}
