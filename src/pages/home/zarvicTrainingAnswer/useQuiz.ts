import { computed, ref } from 'vue'
import { CAMP_REFUSAL, type CampQuestion } from '@/apis/records/lessons'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/study'
import { useCampExit } from '@/features/lessons/camps'
import { useAction, useDraft, useHandIn, useRecord } from '@/habits'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { letterOf } from '@/utils/text'

const isRight = ({ rightAnswers }: CampQuestion, place: number) => rightAnswers?.toUpperCase() === letterOf(place)

interface Answer {
  place: number
  /** Lasts until the answer is changed. */
  grade?: 'right' | 'wrong'
}

/** The quiz that unlocks a lesson. It is graded on the phone; the server hears only of a pass. */
export function useQuiz() {
  const { id: courseId, trainingId = 0 } = usePage().query
  const leave = useCampExit()
  const record = useRecord(() => unlockQuestion({ courseId, trainingId }))
  const questions = computed(() => record.data.value?.problemList ?? [])

  /** By the question's place. */
  const { value: answers, clear } = useDraft<Record<number, Answer>>(
    () => `quiz:${courseId}`,
    () => ({}),
  )
  const complete = computed(() => questions.value.length > 0 && questions.value.every((_, at) => answers.value[at]))
  const result = ref<'passed' | 'failed'>()
  /** The member has read of a failed try: grades get their signs from then on. */
  const signed = ref(false)

  const pass = useHandIn({
    single: true,
    send: (_: void, signal) => zarvicSubmitAnswer({ courseId, trainingId }, { signal }),
    async arrived() {
      const { stageBeanList } = await getZarvicCourseList({ trainingId })
      const lessons = stageBeanList?.flatMap(({ courseBeanList }) => courseBeanList ?? [])
      return Boolean(lessons?.find((one) => String(one.courseId) === courseId)?.unlockCourse)
    },
    refused: ({ code }) => Object.values(CAMP_REFUSAL).some((closed) => closed === code) && leave(),
    done() {
      result.value = 'passed'
    },
  })
  const submit = useAction(async () => {
    if (!complete.value || result.value) return
    const grades = questions.value.map((question, at) =>
      isRight(question, answers.value[at].place) ? 'right' : 'wrong',
    )
    grades.forEach((grade, at) => {
      answers.value[at].grade = grade
    })
    if (grades.includes('wrong')) result.value = 'failed'
    else await pass()
  })

  const confirm = useAction(async () => {
    if (result.value === 'passed') {
      clear()
      await openContent('campLesson', courseId, { trainingId }, replace)
    } else signed.value = true
    result.value = undefined
  })

  function choose(question: number, place: number) {
    if (!submit.running.value) answers.value[question] = { place }
  }

  return { record, questions, answers, complete, result, signed, choose, submit, confirm }
}
