import { ref } from 'vue'
import { getPlanDetails, submitPlan } from '@/apis/plans'
import { CIRCLE_POSTING, type PlanDetail, type PlanCheckIn } from '@/apis/records/plans'
import { usePostEditor } from '@/components/writing/usePostEditor'
import {
  createNewRowCheck,
  throwIfTextRejected,
  usePageTimeout,
  useRequest,
  useRowPrefetch,
  type RequestState,
} from '@/composables'
import { getTimeZoneOffsetMs } from '@/features/plans/checkInHours'
import { loadOwnCheckIns } from '@/features/plans/useCheckIn'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { today } from '@/store/today'
import { isSameText } from '@/utils/text'

/** A check-in with photos and a text. The user can also post it to the learning circle. */
export function usePhotoCheckIn(planId: string) {
  const runLater = usePageTimeout()
  const shouldPostToCircle = ref(true)
  // Loaded together with the earlier check-ins.
  const planRequest = useRequest(() => getPlanDetails({ planId }), { immediate: false })

  /** Whether the plan allows only one check-in a day. False until the plan is loaded. */
  function doesServerRejectSecondCheckIn(): boolean {
    const plan = planRequest.data.value
    if (!plan) return false
    const { isSignMany: allowsSeveralPerDay } = plan
    return !allowsSeveralPerDay
  }

  const editor = usePostEditor({
    draftKey: `checkIn:${planId}`,
    getSelection: () => shouldPostToCircle.value,
    verb: '打卡',
    isSafeToResend: doesServerRejectSecondCheckIn,
    rejectedInPlace: true, // Words that the server rejects are marked in the text field itself, and not below it.
    getMissingInputMessage: ({ hasPictures }) => (hasPictures ? undefined : '请添加图片'),
    async send({ content, imgList }, signal) {
      const state = shouldPostToCircle.value ? CIRCLE_POSTING.POSTED_TO_CIRCLE : CIRCLE_POSTING.NOT_POSTED
      const fields = { planId, content, image: imgList, state, timeDifference: getTimeZoneOffsetMs() }
      throwIfTextRejected(await submitPlan(fields, { signal }))
    },
    // By default, the editor looks among the user's posts, but not every check-in is posted.
    lostResponseCheck: useLostResponseCheck(planId, planRequest),
    onSuccess: () => runLater(MESSAGE_READING_MS, goBackOrHome),
  })

  return { editor, shouldPostToCircle }
}

/**
 * Finds out whether a check-in has arrived although the response was lost: the user's list of check-ins then has a new
 * one with the same text.
 */
function useLostResponseCheck(planId: string, planRequest: RequestState<PlanDetail>) {
  /**
   * Loads the check-ins of today and yesterday. The app may look for a check-in after midnight that was sent before.
   */
  async function loadRecentCheckIns() {
    const { type } = await planRequest.getLatestData()
    const yesterday = new Date(today.value)
    yesterday.setDate(yesterday.getDate() - 1)
    const [todaysCheckIns, yesterdaysCheckIns] = await Promise.all([
      loadOwnCheckIns(planId, type, today.value),
      loadOwnCheckIns(planId, type, yesterday.getTime()),
    ])
    return [...todaysCheckIns, ...yesterdaysCheckIns]
  }

  // Loads the earlier check-ins while the user is writing.
  const { getRowsBefore, prefetch } = useRowPrefetch(loadRecentCheckIns)
  void prefetch()

  return createNewRowCheck<string, PlanCheckIn>({
    getRowsBefore,
    fetchRows: loadRecentCheckIns,
    getKey: ({ id }) => id,
    // Every check-in from this page has pictures.
    matches: ({ content, imageList }, sentText) => Boolean(imageList?.length) && isSameText(content, sentText),
  })
}
