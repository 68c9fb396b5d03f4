import { getUserPlanLog, submitPlan } from '@/apis/activity'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { BUTTON, CHECK_IN, type PlanSummary } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { newAmong, useAction, useCover, useHandIn } from '@/habits'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { today } from '@/store/today'
import { listOf } from '@/utils/lists'
import { PLAN_PAGES } from './pages'
import { isOpen, timeDifference } from './rules'

type PlanId = number | string

interface CheckInOptions {
  /** Shows the check-in and loads the plan's new state; the next tap counts only after it. */
  done(planId: PlanId): Promise<unknown>
  /** Loads what the server has: after a refusal, or once a check-in in doubt has turned up. */
  reload(): unknown
  /** The page is covered meanwhile. */
  covered?: boolean
  /** Opens the page for photos. */
  open?: typeof push
}

interface CheckIn {
  planId: PlanId
  type?: number
  day: Day
  /** Not the first of the day. */
  again: boolean
}

/** The member's own check-ins of a day in a plan. */
export const ownCheckIns = async (planId: PlanId, type: number | undefined, dataTime: Day) =>
  listOf(await getUserPlanLog({ dataTime, planId, type }))

/** A tap on a plan's check-in button. */
export function useCheckIn({ done, reload, covered, open = push }: CheckInOptions) {
  const cover = useCover()

  const send = useHandIn({
    verb: '打卡',
    row: ({ planId, day }) => `${planId} ${day}`, // last night's, still in doubt, says nothing about today's
    ...newAmong<CheckIn, { id: number }>({
      shown: ({ planId, type, day, again }) => (again ? ownCheckIns(planId, type, day) : []),
      fetch: ({ planId, type, day }) => ownCheckIns(planId, type, day),
      key: ({ id }) => id,
      is: () => true,
      found: reload,
    }),
    async send({ planId }, signal) {
      const uncover = covered ? cover('打卡中...') : undefined
      try {
        await submitPlan({ planId, state: CHECK_IN.ONLY, timeDifference: timeDifference() }, { signal })
      } catch (error) {
        // The app as a whole says that the plan was deleted; here it leaves the list.
        if (error instanceof RequestError && error.code === RESPONSE_CODE.GOAL_EXPIRED) void reload()
        throw error
      } finally {
        uncover?.()
      }
    },
    refused: reload,
    done({ planId, day }) {
      toast('打卡成功')
      return day === today.value ? done(planId) : reload()
    },
  })
  onReturn(send.look) // the same tap may mean the next check-in by now

  return useAction(
    async (planId: PlanId, plan: Pick<PlanSummary, 'planButtonState' | 'signTime' | 'isUpload' | 'type'>) => {
      const { planButtonState, signTime, isUpload, type } = plan
      if (planButtonState === BUTTON.DONE) return
      if (!isOpen(signTime)) return toast('不在打卡时间段')
      if (isUpload) return void (await open(PLAN_PAGES.photoCheckIn, { planId }))
      await send({ planId, type, day: today.value, again: planButtonState === BUTTON.AGAIN })
    },
    { row: (planId) => planId },
  )
}
