import { shallowRef } from 'vue'
import { getZarvicTrainingShareStageInfo, judgeZarvicTrainingClickCourse } from '@/apis/camps'
import { requireData } from '@/apis/http'
import { UNLOCK_REQUIREMENT, type CampLessonRow, type StageUnlockProgress, type CampStage } from '@/apis/records/camps'
import { useAction } from '@/composables'
import { push, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { Camp } from './useCamp'

/**
 * Opens the lessons of a training camp. If a lesson is locked, the user is told how to unlock it: with a quiz, or by
 * inviting friends.
 */
export function useUnlocking({ campId, handleCampError }: Pick<Camp, 'campId' | 'handleCampError'>) {
  const page = usePage()
  /** The lesson that a quiz would unlock. Set while the popup that leads to the quiz is open. */
  const quizLessonId = shallowRef<number>()
  /** The stage that friends would unlock. Set while the popup that leads to the share sheet is open. */
  const stageToUnlock = shallowRef<StageUnlockProgress & { stageId: number }>()

  /** Opens a lesson, or tells the user how to unlock it. */
  const openOrUnlockLesson = useAction(async (lesson: CampLessonRow, { stageId }: CampStage) => {
    if (!requireLoginAndPhoneNumber()) return
    const { courseId: lessonId, unlockCourse: isUnlocked } = lesson
    const requirement = isUnlocked ? UNLOCK_REQUIREMENT.NONE : await fetchUnlockRequirement(lessonId, stageId)
    // The user may have left the page while the request was running.
    if (!page.view.isVisible) return

    if (requirement === UNLOCK_REQUIREMENT.NONE) {
      await openContent('campLesson', lessonId, { trainingId: campId })
    } else if (requirement === UNLOCK_REQUIREMENT.QUIZ) {
      quizLessonId.value = lessonId
    } else if (requirement === UNLOCK_REQUIREMENT.INVITE) {
      const stage = requireData(await getZarvicTrainingShareStageInfo({ trainingId: campId, stageId }))
      stageToUnlock.value = { ...stage, stageId }
    } else if (requirement === UNLOCK_REQUIREMENT.PREVIOUS_LESSONS) {
      toast('请按顺序解锁课程')
    }
  })

  /** Asks the server what the user has to do to unlock a lesson. Returns one of `UNLOCK_REQUIREMENT`. */
  async function fetchUnlockRequirement(lessonId: number, stageId: number) {
    try {
      const response = await judgeZarvicTrainingClickCourse({ trainingId: campId, stageId, courseId: lessonId })
      return response?.value
    } catch (error) {
      handleCampError(error)
      throw error // Ends `openOrUnlockLesson`, which is an action and shows the message of the error.
    }
  }

  /** Closes the popup, and opens the quiz that unlocks the lesson. */
  function openQuiz() {
    const lessonId = quizLessonId.value
    if (!lessonId) return
    quizLessonId.value = undefined
    void push('pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer', { id: lessonId, trainingId: campId })
  }

  return { quizLessonId, stageToUnlock, openOrUnlockLesson, openQuiz }
}
