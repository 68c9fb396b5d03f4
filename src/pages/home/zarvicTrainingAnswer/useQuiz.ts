import { computed, ref } from 'vue'
import { CAMP_ERROR, type CampQuestion } from '@/apis/records/lessons'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/study'
import { useAction, useDraft, useRequest, useSubmission } from '@/composables'
import { useLeaveCamp } from '@/features/lessons/camps'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { getOptionLetter } from '@/utils/text'

/** Stored in the user's draft, so the names have to stay. */
interface Answer {
  /** The index of the chosen option. */
  place: number
  /** Set when the user submits the quiz, until they change the answer. */
  grade?: 'right' | 'wrong'
}

const isRightAnswer = ({ rightAnswers }: CampQuestion, answer: Answer) =>
  rightAnswers?.toUpperCase() === getOptionLetter(answer.place)

/** The quiz that unlocks a lesson. The phone checks the answers, and tells the server only that the user has passed. */
export function useQuiz() {
  const { id: courseId, trainingId = 0 } = usePage().query
  const leaveCamp = useLeaveCamp()
  const request = useRequest(() => unlockQuestion({ courseId, trainingId }))
  const questions = computed(() => request.data.value?.problemList ?? [])

  /** The user's answers by the index of the question. */
  const { value: answers, clear: clearAnswers } = useDraft<Record<number, Answer>>(
    () => `quiz:${courseId}`,
    () => ({}),
  )
  const isComplete = computed(() => questions.value.length > 0 && questions.value.every((_, i) => answers.value[i]))
  /** Set while the user reads the result. */
  const result = ref<'passed' | 'failed'>()
  /** The icons appear after the user has read that some answers are wrong. */
  const showsGradeIcons = ref(false)

  const reportPassed = useSubmission({
    isUnique: true,
    send: (_: void, signal) => zarvicSubmitAnswer({ courseId, trainingId }, { signal }),
    receiptCheck: {
      async wasReceived() {
        const { stageBeanList } = await getZarvicCourseList({ trainingId })
        const lessons = stageBeanList?.flatMap(({ courseBeanList }) => courseBeanList ?? [])
        const lesson = lessons?.find((row) => String(row.courseId) === courseId)
        return Boolean(lesson?.unlockCourse)
      },
    },
    onRejected({ code }) {
      const isCampError = Object.values(CAMP_ERROR).some((campCode) => campCode === code)
      if (isCampError) leaveCamp()
    },
    onSuccess() {
      result.value = 'passed'
    },
  })

  const submit = useAction(async () => {
    if (!isComplete.value || result.value) return
    let isPassed = true
    questions.value.forEach((question, i) => {
      const answer = answers.value[i]
      const isRight = isRightAnswer(question, answer)
      answer.grade = isRight ? 'right' : 'wrong'
      if (!isRight) isPassed = false
    })
    if (isPassed) await reportPassed()
    else result.value = 'failed'
  })

  /** The user has read the result. */
  const confirmResult = useAction(async () => {
    if (result.value === 'passed') {
      clearAnswers()
      await openContent('campLesson', courseId, { trainingId }, replace)
    } else {
      showsGradeIcons.value = true
    }
    result.value = undefined
  })

  function chooseAnswer(questionIndex: number, optionIndex: number) {
    if (!submit.isRunning.value) answers.value[questionIndex] = { place: optionIndex }
  }

  return { request, questions, answers, chooseAnswer, isComplete, submit, result, showsGradeIcons, confirmResult }
}
