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
  /** Blocks the page with a loading overlay while the check-in is sent. */
  blocksPage?: boolean
  /** Opens the page for a check-in with photos. */
  openPage?: typeof push
}

interface CheckIn {
  planId: PlanId
  planType?: number
  day: Day
  /** The user has already checked in on this day. */
  isRepeated: boolean
}

/** Loads the user's own check-ins of one day. */
export const loadOwnCheckIns = async (planId: PlanId, planType: number | undefined, day: Day) =>
  toList(await getUserPlanLog({ dataTime: day, planId, type: planType }))

/**
 * Returns the action for a plan's check-in button. If the plan requires photos, the action opens the page on which the
 * user adds them.
 */
export function useCheckIn({ onCheckedIn, reload, blocksPage, openPage = push }: CheckInOptions) {
  const showLoadingOverlay = useLoadingOverlay()

  const submitCheckIn = useSubmission({
    verb: '打卡',
    // If the app still doesn't know whether yesterday's check-in has arrived, the user can check in today nevertheless.
    getLockKey: ({ planId, day }) => `${planId} ${day}`,
    lostResponseCheck: createNewRowCheck<CheckIn, { id: number }>({
      getRowsBefore({ planId, planType, day, isRepeated }) {
        // Before the first check-in of a day, the server has no rows, so there is no need to wait for a request.
        return isRepeated ? loadOwnCheckIns(planId, planType, day) : []
      },
      fetchRows: ({ planId, planType, day }) => loadOwnCheckIns(planId, planType, day),
      getKey: ({ id }) => id,
      // The rows are the user's own check-ins of this day, so any new row is the one that was sent.
      matches: () => true,
      onFound: reload,
    }),
    async send({ planId }, signal) {
      const hideLoadingOverlay = blocksPage ? showLoadingOverlay('打卡中...') : undefined
      try {
        // A check-in without photos isn't posted to the learning circle.
        await submitPlan(
          { planId, state: CIRCLE_POSTING.NOT_POSTED, timeDifference: getTimeZoneOffsetMs() },
          { signal },
        )
      } catch (error) {
        // `appWideCodes.ts` tells the user that the plan was deleted. The reload removes the plan from this page.
        const isPlanDeleted = error instanceof RequestError && error.code === RESPONSE_CODE.GOAL_EXPIRED
        if (isPlanDeleted) void reload()
        throw error
      } finally {
        hideLoadingOverlay?.()
      }
    },
    onRejected: reload,
    onSuccess({ planId, day }) {
      toast('打卡成功')
      return day === today.value ? onCheckedIn(planId) : reload()
    },
  })
  // If it isn't known whether a check-in has arrived, the app finds out when the user returns to the page. Otherwise, a
  // tap for another check-in would count as a retry of that one.
  onReturn(submitCheckIn.checkUnconfirmed)

  return useAction(
    async (planId: PlanId, plan: Pick<PlanSummary, 'planButtonState' | 'signTime' | 'isUpload' | 'type'>) => {
      const { planButtonState, signTime, isUpload, type } = plan
      if (planButtonState === PLAN_BUTTON.DONE) return
      if (!isCheckInTime(signTime)) {
        toast('不在打卡时间段')
        return
      }
      if (isUpload) {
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
