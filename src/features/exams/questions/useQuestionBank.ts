import { reactive } from 'vue'
import { practiceCertQuestionList } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import { PRACTICE_STATUS, type PracticeEntry } from '@/apis/records/exams'

/** The server sends and expects answers as JSON strings. */
const NO_ANSWER = '[]'

export const isAnswered = ({ status }: PracticeEntry) => Number(status) === PRACTICE_STATUS.ANSWERED

export type QuestionBankStore = ReturnType<typeof useQuestionBank>

/** The question bank for practice, and how the user has answered its questions so far. */
export function useQuestionBank() {
  const bank = reactive({
    id: 0,
    questionCount: 0,
    /** How the user has answered each question. The entry at index 0 belongs to the question at position 1. */
    entries: [] as PracticeEntry[],
    // The server's counts, which the app keeps up to date while the user practices.
    rightCount: 0,
    wrongCount: 0,
  })

  /**
   * Loads the bank, and returns the position at which the user resumes. If the user has answered the last question,
   * this position is after the end.
   */
  async function loadBank(): Promise<number> {
    const response = requireData(await practiceCertQuestionList())
    bank.id = response.questionBankId ?? 0
    bank.questionCount = Number(response.count ?? 0)
    bank.entries = Array.isArray(response.userExamQuestionList) ? response.userExamQuestionList : []
    bank.rightCount = Number(response.rightCount ?? 0)
    bank.wrongCount = Number(response.wrongCount ?? 0)
    const resumePosition = Number(response.userAnswerIndex) || 1
    return resumePosition
  }

  const storeAnswer = (position: number, answer: Pick<PracticeEntry, 'isRight' | 'userAnswer'>) =>
    replaceEntry(position, { status: PRACTICE_STATUS.ANSWERED, ...answer })

  /** Removes the answer in the app only. The server keeps it until it receives another one. */
  const clearAnswer = (position: number) =>
    replaceEntry(position, { status: PRACTICE_STATUS.UNANSWERED, userAnswer: NO_ANSWER })

  function replaceEntry(position: number, newEntry: PracticeEntry) {
    const index = position - 1
    addToCounts(bank.entries[index] ?? {}, -1)
    addToCounts(newEntry, 1)
    bank.entries[index] = newEntry
  }

  function addToCounts(entry: PracticeEntry, change: 1 | -1) {
    if (!isAnswered(entry)) return
    if (entry.isRight) bank.rightCount += change
    else bank.wrongCount += change
  }

  return { bank, loadBank, storeAnswer, clearAnswer }
}
