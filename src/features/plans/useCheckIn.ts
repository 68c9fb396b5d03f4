import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getUserPlanLog, submitPlan } from '@/apis/plans'
import { PLAN_BUTTON, CIRCLE_POSTING, type PlanSummary } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { createNewRowCheck, useAction, useLoadingOverlay, useSubmission } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { today } from '@/store/today'
import { toList } from '@/utils/lists'
import { getTimeZoneOffsetMs, isCheckInTime } from './checkInHours'
import { PLAN_PAGES } from './pages'

type PlanId = number | string

interface CheckInOptions {
  /**
   * Runs after a check-in for today. It shows the check-in, and loads the plan's new state. Until it resolves, the
   * button is locked.
   */
  onCheckedIn(planId: PlanId): Promise<unknown>
  /**
   * Loads the plan again. Runs when the page may show a wrong state:
   * - after the server has rejected a check-in
   * - when the app finds out that a check-in has arrived although the response was lost
   * - when the response arrives after midnight, so that the check-in was for the previous day
   */
  reload(): unknown
  /** If true, a loading overlay blocks the page while the check-in is sent. */
  blocksPage?: boolean
  /** Opens the page for a check-in with photos. */
  openPage?: typeof push
}

/** What the app needs to know about a plan before a check-in. */
type PlanToCheckIn = Pick<PlanSummary, 'planButtonState' | 'signTime' | 'isUpload' | 'type'>

interface CheckIn {
  planId: PlanId
  planType?: number
  day: Day
  /** Whether the user has already checked in on this day. */
  isRepeated: boolean
}

/**
 * Returns the action for a plan's check-in button. If the plan requires photos, the action opens the page on which the
 * user adds them.
 */
export function useCheckIn({ onCheckedIn, reload, blocksPage, openPage = push }: CheckInOptions) {
  const showLoadingOverlay = useLoadingOverlay()

  async function sendCheckIn({ planId }: CheckIn, signal: AbortSignal) {
    const hideLoadingOverlay = blocksPage ? showLoadingOverlay('打卡中...') : undefined
    // A check-in without photos isn't posted to the learning circle.
    const fields = { planId, state: CIRCLE_POSTING.NOT_POSTED, timeDifference: getTimeZoneOffsetMs() }
    try {
      await submitPlan(fields, { signal })
    } catch (error) {
      // `appWideCodes.ts` tells the user that the plan was deleted. `onRejected` isn't called for errors that are
      // handled there, so this removes the plan from the page.
      if (isPlanDeleted(error)) void reload()
      throw error
    } finally {
      hideLoadingOverlay?.()
    }
  }

  const submitCheckIn = useSubmission({
    verb: '打卡',
    // If the app still doesn't know whether yesterday's check-in has arrived, the user can check in today nevertheless.
    getLockKey: ({ planId, day }) => `${planId} ${day}`,
    send: sendCheckIn,
    lostResponseCheck: createCheckInSearch(reload),
    onRejected: reload,
    onSuccess({ planId, day }) {
      toast('打卡成功')
      return day === today.value ? onCheckedIn(planId) : reload()
    },
  })
  // After a lost response, it may stay unknown whether a check-in has arrived. The app then looks for it again when the
  // user returns to the page. If it didn't, the next tap would count as a retry of that check-in, and not as another
  // one.
  onReturn(submitCheckIn.checkUnconfirmed)

  return useAction(
    async (planId: PlanId, { planButtonState, signTime, isUpload: requiresPhotos, type }: PlanToCheckIn) => {
      if (planButtonState === PLAN_BUTTON.DONE) return
      if (!isCheckInTime(signTime)) {
        toast('不在打卡时间段')
        return
      }
      if (requiresPhotos) {
        await openPage(PLAN_PAGES.photoCheckIn, { planId })
        return
      }
      await submitCheckIn({
        planId,
        planType: type,
        day: today.value,
        isRepeated: planButtonState === PLAN_BUTTON.AGAIN,
      })
    },
    // Also keeps a double tap from opening the page for photos twice.
    { getLockKey: (planId) => planId },
  )
}

/** Loads the user's own check-ins of one day. */
export async function loadOwnCheckIns(planId: PlanId, planType: number | undefined, day: Day) {
  const checkIns = await getUserPlanLog({ dataTime: day, planId, type: planType })
  return toList(checkIns)
}

/**
 * Finds out after a lost response whether the check-in has arrived: compares the user's check-ins of that day with
 * those from before.
 */
const createCheckInSearch = (onFound: () => unknown) =>
  createNewRowCheck<CheckIn, { id: number }>({
    getRowsBefore({ planId, planType, day, isRepeated }) {
      // Before the first check-in of a day there are none, so the user needn't wait for a request. If the user has
      // checked in on another phone meanwhile, that check-in is taken for this one. In both cases, the user has checked
      // in today.
      return isRepeated ? loadOwnCheckIns(planId, planType, day) : []
    },
    fetchRows: ({ planId, planType, day }) => loadOwnCheckIns(planId, planType, day),
    getKey: ({ id }) => id,
    // All rows are check-ins of this user and day, so any new one is the one that was sent.
    matches: () => true,
    onFound,
  })

/** Whether the plan was deleted. The server uses the code of expired goals for deleted plans, too. */
const isPlanDeleted = (error: unknown) => error instanceof RequestError && error.code === RESPONSE_CODE.GOAL_EXPIRED
