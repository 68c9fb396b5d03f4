import { reactive, ref, watch } from 'vue'
import { getZarvicLearningOverview, getZarvicTraining, submitZarvicTraining } from '@/apis/practice'
import { ACCESS_DENIED, toastFailure, ZarvicError } from '@/features/programme/errors'
import { localDraft } from '@/features/programme/localDraft'
import { backFromZarvic } from '@/features/programme/routes'
import { idOf } from '@/features/programme/values'
import { useAction, useLater, useRecord } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { QUESTIONS, storedAnswersOf, UNREADABLE } from './scene'

export function useTraining(query: Query) {
  const scope = {
    activityId: idOf(query.activityId),
    studentId: idOf(query.studentId),
    contentId: idOf(query.contentId),
  }
  const answers = reactive({ otherPossibilities: '', newExpression: '' })
  const submitted = ref(false)
  const later = useLater()
  const draft = () => localDraft<typeof answers>('reframe', scope.activityId, scope.studentId, scope.contentId)

  function answer(key: keyof typeof answers, text: string) {
    answers[key] = text
    draft().write(answers)
  }

  /** A shared link names no student: whoever opens it works on answers of their own. */
  async function ownStudentId() {
    const overview = await getZarvicLearningOverview({ activityId: scope.activityId })
    const studentId = Number(overview?.activityId) === scope.activityId && idOf(overview?.studentId)
    if (!studentId) throw new ZarvicError(ACCESS_DENIED)
    return studentId
  }

  const {
    data: scene,
    busy,
    reload,
  } = useRecord(
    async () => {
      if (!scope.activityId || !scope.contentId) throw new ZarvicError('ZV_REQUEST_INVALID')
      scope.studentId ||= await ownStudentId()
      const found = await getZarvicTraining(scope)
      if (found?.contentId !== scope.contentId || !(found.firstReactionText || Array.isArray(found.firstReactions)))
        throw new ZarvicError(UNREADABLE)
      return { ...found, stored: storedAnswersOf(found) }
    },
    { now: scope.studentId > 0 || query.isShare === '1' },
  )
  watch(scene, (found) => Object.assign(answers, found?.stored, draft().read()))

  const submit = useAction(async () => {
    const blank = QUESTIONS.find(({ key }) => !answers[key].trim())
    if (blank) return toast(`请手动填写“${blank.title}”`)
    const answersJson = JSON.stringify(Object.fromEntries(QUESTIONS.map(({ key }) => [key, answers[key].trim()])))
    try {
      await submitZarvicTraining({ ...scope, answersJson })
    } catch (error) {
      return toastFailure(error, '提交失败，请检查网络后重试。')
    }
    draft().remove()
    submitted.value = true
    toast('训练结果已保存')
    later(800, backFromZarvic)
  })

  return { scene, busy, reload, answers, answer, submitted, submit }
}
