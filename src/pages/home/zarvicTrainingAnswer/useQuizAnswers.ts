import { computed, type Ref } from 'vue'
import type { CampQuestion } from '@/apis/records/camps'
import { useDraft } from '@/composables'
import { getOptionLetter } from '@/utils/text'

/** An answer that the user has chosen. It is stored on the phone, so the names of the fields can't change. */
export interface Answer {
  /** The index of the chosen option. */
  place: number
  /** Set when the user submits the quiz, and removed when they change the answer. */
  grade?: 'right' | 'wrong'
}

/** The answers that the user has chosen in a quiz. They are kept on the phone until `clearAnswers`. */
export function useQuizAnswers(quizId: string, questions: Readonly<Ref<CampQuestion[]>>) {
  // The keys are the indices of the questions.
  const { content: answers, clear: clearAnswers } = useDraft<Record<number, Answer>>(
    () => `quiz:${quizId}`,
    () => ({}),
  )
  /** Whether every question has an answer. False until the questions are loaded. */
  const isComplete = computed(() => questions.value.length > 0 && questions.value.every((_, i) => answers.value[i]))

  function setAnswer(questionIndex: number, optionIndex: number) {
    answers.value[questionIndex] = { place: optionIndex }
  }

  /** Grades all answers, and returns whether all of them are right. */
  function gradeAnswers(): boolean {
    questions.value.forEach(({ rightAnswers }, i) => {
      const answer = answers.value[i]
      const isRight = rightAnswers?.toUpperCase() === getOptionLetter(answer.place)
      answer.grade = isRight ? 'right' : 'wrong'
    })
    return questions.value.every((_, i) => answers.value[i].grade === 'right')
  }

  return { answers, isComplete, setAnswer, gradeAnswers, clearAnswers }
}
