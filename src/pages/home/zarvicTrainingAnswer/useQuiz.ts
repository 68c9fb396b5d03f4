import { computed, ref } from 'vue'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/camps'
import { CAMP_ERROR } from '@/apis/records/camps'
import { useAction, useRequest, useSubmission } from '@/composables'
import { useLeaveCamp } from '@/features/lessons/camps'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { useQuizAnswers } from './useQuizAnswers'

/**
 * The quiz that unlocks a lesson of a training camp. The app checks the answers itself, and tells the server only that
 * the user has passed. The server calls a camp "zarvic" or "training", and a lesson "course".
 */
export function useQuiz() {
  const { id: lessonId, trainingId: campId = 0 } = usePage().query
  const requestFields = { courseId: lessonId, trainingId: campId }
  const leaveCamp = useLeaveCamp()
  const quizRequest = useRequest(() => unlockQuestion(requestFields))
  const questions = computed(() => quizRequest.data.value?.problemList ?? [])
  const { answers, isComplete, setAnswer, gradeAnswers, clearAnswers } = useQuizAnswers(lessonId, questions)

  /** Set while the dialog with the result is open. */
  const result = ref<'passed' | 'failed'>()
  /** Whether graded answers have icons. They get a color immediately, and icons once the user has closed the result. */
  const showsGradeIcons = ref(false)

  async function isLessonUnlocked() {
    const { stageBeanList: stages } = await getZarvicCourseList({ trainingId: campId })
    const lessons = stages?.flatMap(({ courseBeanList }) => courseBeanList ?? [])
    const lesson = lessons?.find((candidate) => String(candidate.courseId) === lessonId)
    return Boolean(lesson?.unlockCourse)
  }

  const reportPassed = useSubmission({
    isSafeToResend: true, // The lesson stays unlocked.
    send: (_: void, signal) => zarvicSubmitAnswer(requestFields, { signal }),
    lostResponseCheck: { wasReceived: isLessonUnlocked },
    onRejected({ code }) {
      const hasCampChanged = Object.values<unknown>(CAMP_ERROR).includes(code)
      if (hasCampChanged) leaveCamp()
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
    if (!submit.isLocked.value) setAnswer(questionIndex, optionIndex)
  }

  /** Closes the dialog with the result. The user stays on this page. */
  function closeResult() {
    showsGradeIcons.value = true
    result.value = undefined
  }

  /** Runs when the user taps the button of the dialog with the result. After passing, it opens the lesson. */
  const confirmResult = useAction(async () => {
    if (result.value === 'passed') {
      clearAnswers()
      await openContent('campLesson', lessonId, { trainingId: campId }, replace)
    }
    closeResult()
  })

  return {
    quizRequest,
    questions,
    answers,
    isComplete,
    chooseAnswer,
    submit,
    result,
    showsGradeIcons,
    closeResult,
    confirmResult,
  }
}
