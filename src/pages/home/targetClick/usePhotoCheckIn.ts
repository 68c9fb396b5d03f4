import { MESSAGE_READING_MS } from '@/platform/feedback'
import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { getPlanDetails, submitPlan } from '@/apis/plans'
import { CIRCLE_POSTING, type PlanLogEntry } from '@/apis/records/plans'
import { usePostEditor } from '@/components/writing/usePostEditor'
import { createNewRowCheck, throwIfTextRejected, usePageTimeout, useRowPrefetch } from '@/composables'
import { getTimeDifference } from '@/features/plans/rules'
import { loadOwnCheckIns } from '@/features/plans/useCheckIn'
import { goBackOrHome } from '@/services/leavePage'
import { today } from '@/store/today'
import { isSameText } from '@/utils/text'

/** A check-in with photos and a text. The user can also post it to the learning circle. */
export function usePhotoCheckIn(planId: string) {
  const runLater = usePageTimeout()
  const postsToCircle = ref(true)
  const { lostResponseCheck, isOncePerDay } = useLostResponseCheck(planId)

  const editor = usePostEditor({
    draftKey: `checkIn:${planId}`,
    getChoices: () => postsToCircle.value,
    verb: '打卡',
    isIdempotent: isOncePerDay,
    rejectedInPlace: true,
    getMissingInputMessage: ({ hasPictures }) => (hasPictures ? undefined : '请添加图片'),
    async send({ content, imgList }, signal) {
      const state = postsToCircle.value ? CIRCLE_POSTING.POSTED_TO_CIRCLE : CIRCLE_POSTING.NOT_POSTED
      const fields = { planId, content, image: imgList, state, timeDifference: getTimeDifference() }
      throwIfTextRejected(await submitPlan(fields, { signal }))
    },
    lostResponseCheck,
    onSuccess: () => runLater(MESSAGE_READING_MS, goBackOrHome),
  })

  return { editor, postsToCircle }
}

/**
 * Finds out whether a check-in has arrived by looking for it among the user's check-ins. The editor would look among
 * the user's posts, but not every check-in is posted.
 */
function useLostResponseCheck(planId: string) {
  let allowsSeveralPerDay = true

  async function fetchOwnCheckIns() {
    const { type, isSignMany } = requireData(await getPlanDetails({ planId }))
    allowsSeveralPerDay = Boolean(isSignMany)
    // The user may have sent a check-in yesterday, and the app still doesn't know whether it has arrived.
    const yesterday = new Date(today.value).setHours(-24)
    const checkIns = await Promise.all([today.value, yesterday].map((day) => loadOwnCheckIns(planId, type, day)))
    return checkIns.flat()
  }

  const { getRowsBefore, prefetch } = useRowPrefetch(fetchOwnCheckIns)
  void prefetch()

  const lostResponseCheck = createNewRowCheck<string, PlanLogEntry>({
    getRowsBefore,
    fetchRows: fetchOwnCheckIns,
    getKey: ({ id }) => id,
    matches: ({ content, imageList }, sentText) => Boolean(imageList?.length) && isSameText(content, sentText),
  })
  // Until the plan is loaded, `isOncePerDay` returns false.
  return { lostResponseCheck, isOncePerDay: () => !allowsSeveralPerDay }
}
