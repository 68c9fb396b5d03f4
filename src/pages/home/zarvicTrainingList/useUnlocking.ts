import { shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { UNLOCK_VERDICT, type CampCourseRow, type CampShareStage, type CampStage } from '@/apis/records/lessons'
import { getZarvicTrainingShareStageInfo, judgeZarvicTrainingClickCourse } from '@/apis/study'
import { useAction } from '@/composables'
import { push, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { requireLoginAndPhone } from '@/store/gate'
import type { Camp } from './useCamp'

/**
 * Opens a lesson of a training camp. If it is locked, the user sees how to unlock it: by a quiz, or by inviting
 * friends.
 */
export function useUnlocking({ trainingId, handleCampError }: Pick<Camp, 'trainingId' | 'handleCampError'>) {
  const page = usePage()
  /** The lesson that a quiz would unlock. Set while the user is asked to start the quiz. */
  const quizLessonId = shallowRef<number>()
  /** The stage for which the user is asked to invite friends. */
  const stageToUnlock = shallowRef<CampShareStage & { stageId: number }>()

  const openLesson = useAction(async ({ courseId, unlockCourse }: CampCourseRow, { stageId }: CampStage) => {
    if (!requireLoginAndPhone()) return
    const verdict = unlockCourse ? UNLOCK_VERDICT.OPEN : await fetchVerdict(courseId, stageId)
    if (!page.view.isVisible) return
    if (verdict === UNLOCK_VERDICT.OPEN) await openContent('campLesson', courseId, { trainingId })
    if (verdict === UNLOCK_VERDICT.QUIZ) quizLessonId.value = courseId
    if (verdict === UNLOCK_VERDICT.IN_ORDER) toast('请按顺序解锁课程')
    if (verdict === UNLOCK_VERDICT.INVITE) {
      const stage = requireData(await getZarvicTrainingShareStageInfo({ trainingId, stageId }))
      stageToUnlock.value = { ...stage, stageId }
    }
  })

  /** Asks the server what keeps the user from a locked lesson. */
  async function fetchVerdict(courseId: number, stageId: number) {
    try {
      const response = await judgeZarvicTrainingClickCourse({ trainingId, stageId, courseId })
      return response?.value
    } catch (error) {
      handleCampError(error)
      throw error
    }
  }

  function openQuiz() {
    const id = quizLessonId.value
    quizLessonId.value = undefined
    if (id) void push('pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer', { id, trainingId })
  }

  return { quizLessonId, stageToUnlock, openLesson, openQuiz }
}
