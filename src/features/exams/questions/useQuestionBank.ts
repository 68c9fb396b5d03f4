import { reactive } from 'vue'
import { practiceCertQuestionList } from '@/apis/certificate'
import { requireData } from '@/apis/http'
import type { PracticeEntry } from '@/apis/records/exams'

/** The question bank for practice, and how the user has answered its questions so far. */
export function useQuestionBank() {
  const bank = reactive({
    id: 0,
    questionCount: 0,
    /** How the user has answered each question. The entry at index 0 belongs to the question at position 1. */
    entries: [] as PracticeEntry[],
    rightCount: 0,
    wrongCount: 0,
  })

  /** Loads the bank, and returns the position of the question with which the user goes on. */
  async function loadBank(): Promise<number> {
    const response = requireData(await practiceCertQuestionList())
    bank.id = response.questionBankId ?? 0
    bank.questionCount = Number(response.count ?? 0)
    bank.entries = response.userExamQuestionList ?? []
    bank.rightCount = Number(response.rightCount ?? 0)
    bank.wrongCount = Number(response.wrongCount ?? 0)
    return Number(response.userAnswerIndex) || 1
  }

  /** Replaces the entry of a question, and corrects the numbers of right and wrong answers. */
  function updateEntry(position: number, newEntry: PracticeEntry) {
    const index = position - 1
    changeCount(bank.entries[index] ?? {}, -1)
    changeCount(newEntry, 1)
    bank.entries[index] = newEntry
  }
  function changeCount({ status: isAnswered, isRight }: PracticeEntry, difference: number) {
    if (!isAnswered) return
    if (isRight) bank.rightCount += difference
    else bank.wrongCount += difference
  }

  return { bank, loadBank, updateEntry }
}

export type QuestionBank = ReturnType<typeof useQuestionBank>
