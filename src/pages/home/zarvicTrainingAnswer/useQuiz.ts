import { computed, ref } from 'vue'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { useAction, useRequest, useSubmission } from '@/composables'
import { useLeaveCamp } from '@/features/lessons/camps'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { useQuizAnswers } from './useQuizAnswers'

/**
 * The quiz that unlocks a lesson of a training camp. The app checks the answers itself, and tells the server only that the
 * user has passed.
 */
export function useQuiz() {
  const { id: courseId, trainingId = 0 } = usePage().query
  const leaveCamp = useLeaveCamp()
  const request = useRequest(() => unlockQuestion({ courseId, trainingId }))
  const questions = computed(() => request.data.value?.problemList ?? [])
  const { answers, isComplete, chooseAnswer, gradeAnswers, clearAnswers } = useQuizAnswers(courseId, questions)

  /** Set while the dialog with the result is open. */
  const result = ref<'passed' | 'failed'>()
  /** The icons next to the answers appear after the user has closed the dialog that says that some answers are wrong. */
  const showsGradeIcons = ref(false)

  const reportPassed = useSubmission({
    isIdempotent: true,
    send: (_: void, signal) => zarvicSubmitAnswer({ courseId, trainingId }, { signal }),
    lostResponseCheck: {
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
    if (gradeAnswers()) await reportPassed()
    else result.value = 'failed'
  })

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
    /** Does nothing while the answers are being submitted. */
    chooseAnswer(questionIndex: number, optionIndex: number) {
      if (!submit.isRunning.value) chooseAnswer(questionIndex, optionIndex)
    },
    submit,
    result,
    showsGradeIcons,
    confirmResult,
  }
}
