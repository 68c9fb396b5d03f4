import { practiceCertUserExamResult } from '@/apis/certificate'
import { isRejection } from '@/apis/http'
import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'
import { isAnswerRight, parseQuestion, type Question } from './question'

interface SubmittedPaper {
  mode: CodeOf<typeof EXAM_MODE>
  /** Whether the user has taken this exam before. */
  isRetake: boolean
  questions: Question[]
}

/**
 * Finds out whether the server has received a paper, after the response to the submission was lost. The server only
 * returns the latest result, which may belong to an earlier paper. It belongs to this one if the wrong answers are the
 * same.
 */
export async function wasPaperReceived({ mode, isRetake, questions }: SubmittedPaper): Promise<boolean | 'unknown'> {
  const result = await loadResult(mode)
  if (!result) return false
  // Nobody can retake the formal exam after passing it, so this can't be an earlier result.
  const hasPassed = Boolean(result.status)
  if (hasPassed && mode === EXAM_MODE.FORMAL) return true

  const wrongAnswersInResult = toList(result.userExamQuestionList).map(parseQuestion)
  if (!wrongAnswersInResult.length) {
    // There is nothing to compare. Without a retake, there can't be an earlier result.
    return isRetake ? 'unknown' : true
  }
  const wrongAnswers = questions.filter((question) => !isAnswerRight(question))
  return haveSameAnswers(wrongAnswersInResult, wrongAnswers)
}

async function loadResult(mode: number): Promise<CertExamResult | null> {
  try {
    return await practiceCertUserExamResult({ type: mode }, { ignoreToast: true })
  } catch (error) {
    if (isRejection(error)) return null // The server has no result yet.
    throw error
  }
}

/** Whether both lists contain the same questions with the same chosen options, in any order. */
function haveSameAnswers(questions: Question[], otherQuestions: Question[]): boolean {
  // The server sends the same id sometimes as a number, and sometimes as a string.
  const otherLettersById = new Map(otherQuestions.map(({ id, chosenLetters }) => [String(id), chosenLetters.join()]))
  return (
    questions.length === otherQuestions.length &&
    questions.every(({ id, chosenLetters }) => otherLettersById.get(String(id)) === chosenLetters.join())
  )
}
