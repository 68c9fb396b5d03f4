import { ref } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/practice'
import { useDraft, useHandIn, useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { errorCode, periodRefusal } from '../errors'
import { homeworkParams, isHandedInByNow } from '../homework/ownHomework'
import { backFromZarvic, leadsToLogin } from '../routes'
import { idOf, idsOf } from '../values'
import { formatHomework, STEPS } from './steps'

const BAD_ENTRY = '训练入口无效，请返回后重新进入'

export function useLegacyReframe(query: Query) {
  const ids = idsOf(query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
  const about = `reframe:${ids?.activityId}:${ids?.contentId}`
  const draft = useDraft(
    () => (ids ? about : undefined),
    () => STEPS.map(() => ''),
  )
  const answers = draft.value
  const submitted = ref(false)
  const later = useLater()
  if (!ids) toast(BAD_ENTRY)

  /** The query names no student, and the stored one may be another period's. */
  async function scope() {
    const overview = await getZarvicLearningOverview({ activityId: ids!.activityId })
    const studentId = idOf(overview?.studentId) || idOf(storage.get('studentId'))
    if (!studentId) throw new RequestError(BAD_ENTRY)
    return { ...ids!, studentId, resourceType: 'REFRAME_TRAINING' as const }
  }
  const isThere = async () => isHandedInByNow(await scope())

  const handIn = useHandIn({
    single: true,
    async send(given: string[], signal) {
      const { activityId, ...content } = await scope()
      const fields = { ...homeworkParams({ activityId, ...content }), activityId, content: formatHomework(given) }
      const answer = await saveHomework({ ...fields, postRight: 0 }, { signal })
      if (answer?.message) throw new RequestError(answer.message, { code: RESPONSE_CODE.REFUSED_WORDS })
    },
    arrived: isThere,
    // The page opens without asking the server, so somebody from outside the period hears it only here.
    refused(refusal) {
      const outside = periodRefusal(errorCode(refusal), '')
      if (leadsToLogin(refusal) || !outside) return
      refusal.told = true
      toast(outside.description)
    },
    done(given) {
      draft.taken('saved', given)
      submitted.value = true
      toast('训练结果已提交')
      later(800, backFromZarvic)
    },
  })

  async function submit() {
    const blank = answers.value.findIndex((answer) => !answer.trim())
    if (blank >= 0) return toast(`请完成“${STEPS[blank].title}”`)
    if (!ids) return toast(BAD_ENTRY)
    await handIn([...answers.value])
  }
  return { answers, submitted, unkept: draft.unkept, running: handIn.running, submit }
}
