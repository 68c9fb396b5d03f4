import { reactive, ref, watch } from 'vue'
import { getZarvicLearningOverview, saveHomework } from '@/apis/practice'
import { useAction, useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'
import { localDraft } from '../localDraft'
import { backFromZarvic } from '../routes'
import { idOf, idsOf } from '../values'
import { formatHomework, STEPS } from './steps'

const BAD_ENTRY = '训练入口无效，请返回后重新进入'
/** What the older endpoints call this work; meeting homework has the same number. */
const REFRAME_WORK = 5

export function useLegacyReframe(query: Query) {
  const ids = idsOf(query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
  // The query names no student.
  const draft = () => localDraft<string[]>('reframe', ids?.activityId, `member-${userId()}`, ids?.contentId)
  const kept = draft().read()
  const answers = reactive(STEPS.map((_, at) => kept?.[at] ?? ''))
  watch(answers, () => draft().write(answers), { flush: 'sync' })
  const submitted = ref(false)
  const later = useLater()
  if (!ids) toast(BAD_ENTRY)

  const submit = useAction(async () => {
    const blank = answers.findIndex((answer) => !answer.trim())
    if (blank >= 0) return toast(`请完成“${STEPS[blank].title}”`)
    if (!ids) return toast(BAD_ENTRY)
    const { activityId, resourceId: courseId, scheduleId, contentId: zarvicContentId } = ids
    const content = formatHomework(answers)
    // The stored student may be another period's.
    const overview = await getZarvicLearningOverview({ activityId })
    const studentId = idOf(overview?.studentId) || idOf(storage.get('studentId'))
    if (!studentId) return toast(BAD_ENTRY)

    const answer = await saveHomework({
      activityId,
      studentId,
      courseId,
      scheduleId,
      zarvicContentId,
      content,
      type: REFRAME_WORK,
      postRight: 0,
    })
    if (answer?.message) return toast(answer.message)
    draft().remove()
    submitted.value = true
    toast('训练结果已提交')
    later(800, backFromZarvic)
  })
  return { answers, submitted, submit }
}
