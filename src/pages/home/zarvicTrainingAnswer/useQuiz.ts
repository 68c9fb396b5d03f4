import { computed, ref } from 'vue'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { useAction, useRequest, useSubmission } from '@/composables'
import { useLeaveCamp } from '@/features/lessons/camps'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { useQuizAnswers } from './useQuizAnswers'

/**
 * The quiz that unlocks a lesson of a training camp. The app checks the answers itself, and tells the server only that
 * the user has passed. In the names of requests, a camp is called "zarvic" or "training", and a lesson "course".
 */
export function useQuiz() {
  const { id: courseId, trainingId = 0 } = usePage().query
  const leaveCamp = useLeaveCamp()
  const request = useRequest(() => unlockQuestion({ courseId, trainingId }))
  const questions = computed(() => request.data.value?.problemList ?? [])
  const { answers, isComplete, setAnswer, gradeAnswers, clearAnswers } = useQuizAnswers(courseId, questions)

  /** Set while the dialog with the result is open. */
  const result = ref<'passed' | 'failed'>()
  /**
   * Whether icons next to the answers show their grades. They do from the moment when the user closes the dialog after
   * the first failed attempt. Before that, only the colors show the grades.
   */
  const showsGradeIcons = ref(false)

  async function isLessonUnlocked() {
    const { stageBeanList: stages } = await getZarvicCourseList({ trainingId })
    const lessons = stages?.flatMap(({ courseBeanList }) => courseBeanList ?? [])
    const lesson = lessons?.find((candidate) => String(candidate.courseId) === courseId)
    return Boolean(lesson?.unlockCourse)
  }

  const reportPassed = useSubmission({
    isIdempotent: true, // The lesson stays unlocked.
    send: (_: void, signal) => zarvicSubmitAnswer({ courseId, trainingId }, { signal }),
    lostResponseCheck: { wasReceived: isLessonUnlocked },
    onRejected({ code }) {
      // The camp is closed, or its lessons have changed.
      const isCampError = Object.values<unknown>(CAMP_ERROR).includes(code)
      if (isCampError) leaveCamp()
    },
    onSuccess() {
      result.value = 'passed'
    },
  })

  const submit = useAction(async () => {
    const isResultOpen = result.value !== undefined
    if (!isComplete.value || isResultOpen) return
    const areAllRight = gradeAnswers()
    if (areAllRight) await reportPassed()
    else result.value = 'failed'
  })

  function chooseAnswer(questionIndex: number, optionIndex: number) {
    // The answers must not change while they are being submitted.
    if (!submit.isRunning.value) setAnswer(questionIndex, optionIndex)
  }

  /** Runs when the user closes the dialog with the result. */
  const confirmResult = useAction(async () => {
    if (result.value === 'passed') {
      clearAnswers()
      await openContent('campLesson', courseId, { trainingId }, replace)
    } else {
      showsGradeIcons.value = true
    }
    result.value = undefined
  })

  return {
    request,
    questions,
    answers,
    isComplete,
    chooseAnswer,
    submit,
    result,
    showsGradeIcons,
    confirmResult,
  }
}
