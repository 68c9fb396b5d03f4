import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { getZarvicTrainingShareStageInfo, judgeZarvicTrainingClickCourse } from '@/apis/lessons'
import { UNLOCK_REQUIREMENT, type CampLessonRow, type CampShareStage, type CampStage } from '@/apis/records/camps'
import { useAction } from '@/composables'
import { push, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { requireLoginAndPhone } from '@/store/gate'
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
  const stageToUnlock = shallowRef<CampShareStage & { stageId: number }>()

  const openLesson = useAction(async ({ courseId, unlockCourse }: CampLessonRow, { stageId }: CampStage) => {
    if (!requireLoginAndPhone()) return
    const verdict = unlockCourse ? UNLOCK_REQUIREMENT.NONE : await fetchVerdict(courseId, stageId)
    // The user may have left the page while the request was running.
    if (!page.view.isVisible) return

    if (verdict === UNLOCK_REQUIREMENT.NONE) {
      await openContent('campLesson', courseId, { trainingId: campId })
    } else if (verdict === UNLOCK_REQUIREMENT.QUIZ) {
      quizLessonId.value = courseId
    } else if (verdict === UNLOCK_REQUIREMENT.INVITE) {
      const stage = requireData(await getZarvicTrainingShareStageInfo({ trainingId: campId, stageId }))
      stageToUnlock.value = { ...stage, stageId }
    } else if (verdict === UNLOCK_REQUIREMENT.PREVIOUS_LESSONS) {
      toast('请按顺序解锁课程')
    }
  })

  /** Asks the server what the user has to do to unlock a lesson. */
  async function fetchVerdict(courseId: number, stageId: number) {
    try {
      const response = await judgeZarvicTrainingClickCourse({ trainingId: campId, stageId, courseId })
      return response?.value
    } catch (error) {
      handleCampError(error)
      throw error
    }
  }

  function openQuiz() {
    const id = quizLessonId.value
    quizLessonId.value = undefined
    if (id) void push('pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer', { id, trainingId: campId })
  }

  return { quizLessonId, stageToUnlock, openLesson, openQuiz }
}
