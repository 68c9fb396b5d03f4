import { getUserPlanLog, submitPlan } from '@/apis/activity'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { PLAN_BUTTON, CHECK_IN_STATE, type PlanSummary } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { detectNewRow, useAction, useLoadingOverlay, useSubmission } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { today } from '@/store/today'
import { toList } from '@/utils/lists'
import { PLAN_PAGES } from './pages'
import { isCheckInTime, getTimeDifference } from './rules'

type PlanId = number | string

interface CheckInOptions {
  /** Runs after a check-in for today, to show it and to load the plan's new state. Until it resolves, the button is locked. */
  onSuccess(planId: PlanId): Promise<unknown>
  /**
   * Loads the plan again. Runs when the state on screen may be wrong: after the server has rejected a check-in, when one whose
   * response was lost turns out to have arrived, and when the response comes only on the next day.
   */
  reload(): unknown
  /** Blocks the page with a loading overlay while the check-in is sent. */
  showsOverlay?: boolean
  /** Opens the page for a check-in with photos. */
  openPage?: typeof push
}

interface CheckIn {
  planId: PlanId
  type?: number
  day: Day
  /** The user has already checked in on this day. */
  isRepeated: boolean
}

/** Loads the user's own check-ins of one day. */
export const loadOwnCheckIns = async (planId: PlanId, type: number | undefined, day: Day) =>
  toList(await getUserPlanLog({ dataTime: day, planId, type }))

/**
 * Returns the handler for a plan's check-in button. A plan that requires photos has a page of its own for that, which the
 * handler opens.
 */
export function useCheckIn({ onSuccess, reload, showsOverlay, openPage = push }: CheckInOptions) {
  const showOverlay = useLoadingOverlay()

  const submitCheckIn = useSubmission({
    verb: '打卡',
    // Yesterday's check-in may still be unconfirmed. Today's is a separate one.
    lockKey: ({ planId, day }) => `${planId} ${day}`,
    receiptCheck: detectNewRow<CheckIn, { id: number }>({
      getRowsBefore: ({ planId, type, day, isRepeated }) => (isRepeated ? loadOwnCheckIns(planId, type, day) : []),
      fetchRows: ({ planId, type, day }) => loadOwnCheckIns(planId, type, day),
      key: ({ id }) => id,
      matches: () => true,
      onFound: reload,
    }),
    async send({ planId }, signal) {
      const hideOverlay = showsOverlay ? showOverlay('打卡中...') : undefined
      try {
        await submitPlan({ planId, state: CHECK_IN_STATE.NOT_POSTED, timeDifference: getTimeDifference() }, { signal })
      } catch (error) {
        // The app as a whole tells the user that the plan was deleted. The reload removes the plan from this page.
        const isPlanDeleted = error instanceof RequestError && error.code === RESPONSE_CODE.GOAL_EXPIRED
        if (isPlanDeleted) void reload()
        throw error
      } finally {
        hideOverlay?.()
      }
    },
    onRejected: reload,
    onSuccess({ planId, day }) {
      toast('打卡成功')
      return day === today.value ? onSuccess(planId) : reload()
    },
  })
  // After the return, a tap may mean another check-in than the unconfirmed one.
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
      await submitCheckIn({ planId, type, day: today.value, isRepeated: planButtonState === PLAN_BUTTON.AGAIN })
    },
    { lockKey: (planId) => planId },
  )
}
