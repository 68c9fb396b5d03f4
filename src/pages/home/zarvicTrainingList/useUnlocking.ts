import { shallowRef } from 'vue'
import { required } from '@/apis/http'
import { VERDICT, type CampCourseRow, type CampShareStage, type CampStage } from '@/apis/records/lessons'
import { getZarvicTrainingShareStageInfo, judgeZarvicTrainingClickCourse } from '@/apis/study'
import { useAction } from '@/habits'
import { push, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { passGate } from '@/store/gate'
import type { Camp } from './useCamp'

/** Opens a camp's lesson, or offers what would unlock it. */
export function useUnlocking({ trainingId, heed }: Pick<Camp, 'trainingId' | 'heed'>) {
  const page = usePage()
  /** The lesson whose quiz is offered. */
  const quiz = shallowRef<number>()
  const invitation = shallowRef<CampShareStage & { stageId: number }>()

  async function verdictOn(courseId: number, stageId: number) {
    try {
      return (await judgeZarvicTrainingClickCourse({ trainingId, stageId, courseId }))?.value
    } catch (error) {
      heed(error)
      throw error
    }
  }

  const open = useAction(async ({ courseId, unlockCourse }: CampCourseRow, { stageId }: CampStage) => {
    if (!passGate()) return
    const verdict = unlockCourse ? VERDICT.OPEN : await verdictOn(courseId, stageId)
    if (!page.view.shown) return
    if (verdict === VERDICT.OPEN) await openContent('campLesson', courseId, { trainingId })
    else if (verdict === VERDICT.QUIZ) quiz.value = courseId
    else if (verdict === VERDICT.IN_ORDER) toast('请按顺序解锁课程')
    else if (verdict === VERDICT.INVITE)
      invitation.value = { ...required(await getZarvicTrainingShareStageInfo({ trainingId, stageId })), stageId }
  })

  function answer() {
    const id = quiz.value
    quiz.value = undefined
    if (id) void push('pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer', { id, trainingId })
  }

  return { quiz, invitation, open, answer }
}
