import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { getPlanDetails, submitPlan } from '@/apis/plans'
import { CIRCLE_POSTING, type PlanLogEntry } from '@/apis/records/plans'
import { usePostEditor } from '@/components/writing/usePostEditor'
import { createNewRowCheck, throwIfTextRejected, usePageTimeout, useRowPrefetch } from '@/composables'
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
  const { lostResponseCheck, isOncePerDay } = useLostResponseCheck(planId)

  const editor = usePostEditor({
    draftKey: `checkIn:${planId}`,
    getSelection: () => shouldPostToCircle.value,
    verb: '打卡',
    isIdempotent: isOncePerDay, // In this case, the server rejects a second check-in.
    rejectedInPlace: true,
    getMissingInputMessage: ({ hasPictures }) => (hasPictures ? undefined : '请添加图片'),
    async send({ content, imgList }, signal) {
      const state = shouldPostToCircle.value ? CIRCLE_POSTING.POSTED_TO_CIRCLE : CIRCLE_POSTING.NOT_POSTED
      const fields = { planId, content, image: imgList, state, timeDifference: getTimeZoneOffsetMs() }
      throwIfTextRejected(await submitPlan(fields, { signal }))
    },
    lostResponseCheck,
    onSuccess: () => runLater(MESSAGE_READING_MS, goBackOrHome),
  })

  return { editor, shouldPostToCircle }
}

/**
 * Finds out whether a check-in has arrived by looking for it among the user's check-ins. By default, the editor looks
 * among the user's posts, but not every check-in is posted.
 */
function useLostResponseCheck(planId: string) {
  /** Whether the plan accepts only one check-in a day. False until the plan is loaded. */
  let isOncePerDay = false

  async function loadPlanType() {
    const { type, isSignMany: allowsSeveralPerDay } = requireData(await getPlanDetails({ planId }))
    isOncePerDay = !allowsSeveralPerDay
    return type
  }

  /** Includes yesterday's, because the app may look for a check-in after midnight that was sent before. */
  async function loadRecentCheckIns() {
    const planType = await loadPlanType()
    const yesterday = new Date(today.value)
    yesterday.setDate(yesterday.getDate() - 1)
    const [todaysCheckIns, yesterdaysCheckIns] = await Promise.all([
      loadOwnCheckIns(planId, planType, today.value),
      loadOwnCheckIns(planId, planType, yesterday.getTime()),
    ])
    return [...todaysCheckIns, ...yesterdaysCheckIns]
  }

  const { getRowsBefore, prefetch } = useRowPrefetch(loadRecentCheckIns)
  void prefetch()

  const lostResponseCheck = createNewRowCheck<string, PlanLogEntry>({
    getRowsBefore,
    fetchRows: loadRecentCheckIns,
    getKey: ({ id }) => id,
    // Every check-in from this page has pictures.
    matches: ({ content, imageList }, sentText) => Boolean(imageList?.length) && isSameText(content, sentText),
  })
  return { lostResponseCheck, isOncePerDay: () => isOncePerDay }
}
