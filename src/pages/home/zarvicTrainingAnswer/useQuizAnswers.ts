import { computed, type Ref } from 'vue'
import type { CampQuestion } from '@/apis/records/camps'
import { useDraft } from '@/composables'
import { getOptionLetter } from '@/utils/text'

/** Stored in the user's draft, so the names of the fields can't change. */
export interface Answer {
  /** The index of the chosen option. */
  place: number
  /** Set when the user submits the quiz, and removed when they change the answer. */
  grade?: 'right' | 'wrong'
}

/** The answers that the user has chosen in a quiz. They are kept on the phone until `clearAnswers`. */
export function useQuizAnswers(quizId: string, questions: Readonly<Ref<CampQuestion[]>>) {
  /** By the index of the question. */
  const { content: answers, clear: clearAnswers } = useDraft<Record<number, Answer>>(
    () => `quiz:${quizId}`,
    () => ({}),
  )
  const isComplete = computed(() => questions.value.length > 0 && questions.value.every((_, i) => answers.value[i]))

  function chooseAnswer(questionIndex: number, optionIndex: number) {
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

  return { answers, isComplete, chooseAnswer, gradeAnswers, clearAnswers }
}
