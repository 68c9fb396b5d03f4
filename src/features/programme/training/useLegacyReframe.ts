import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getZarvicLearningOverview, saveHomework } from '@/apis/practice'
import { useDraft, useHandIn, useLater, useRecord } from '@/habits'
import { replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { errorCode, periodRefusal } from '../errors'
import { findRecord, hasArrived, homeworkParams, showHandedIn } from '../homework/ownHomework'
import { backFromZarvic, leadsToLogin, recordRoute } from '../routes'
import { idOf, idsOf } from '../values'
import { formatHomework, STEPS } from './steps'

const BAD_ENTRY = '训练入口无效，请返回后重新进入'

export function useLegacyReframe(page: Page) {
  const ids = idsOf(page.query, 'activityId', 'contentId', 'resourceId', 'scheduleId')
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

  // What is handed in is read on its record page, which takes this one's place and no other's.
  const earlier = useRecord(async () => ({ record: await findRecord(await scope()) }), {
    now: Boolean(ids) && isLoggedIn(),
  })
  watch([earlier.data, topPage], ([found, top]) => found?.record && top === page && replace(recordRoute(found.record)))
  /** Without an answer there is still the form, and handing it in tells. */
  const waiting = computed(() => Boolean(earlier.busy.value || earlier.data.value?.record))

  const handIn = useHandIn({
    single: true,
    box: { name: () => (ids ? about : undefined), empty: (given: string[]) => draft.taken('saved', given) },
    async send(given, signal) {
      const { activityId, ...content } = await scope()
      const fields = { ...homeworkParams({ activityId, ...content }), activityId, content: formatHomework(given) }
      const answer = await saveHomework({ ...fields, postRight: 0 }, { signal })
      if (answer?.message) throw new RequestError(answer.message, { code: RESPONSE_CODE.REFUSED_WORDS })
    },
    arrived: async (given) => hasArrived(await scope(), formatHomework(given)),
    async refused(refusal) {
      if (leadsToLogin(refusal)) return
      const outside = periodRefusal(errorCode(refusal), '')
      if (!outside) return showHandedIn(await scope())
      refusal.told = true
      toast(outside.description)
    },
    done() {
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
  return { answers, submitted, waiting, unkept: draft.unkept, running: handIn.running, submit }
}
