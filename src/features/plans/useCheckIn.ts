import { getUserPlanLog, submitPlan } from '@/apis/activity'
import { BUTTON, CHECK_IN, type PlanSummary } from '@/apis/records/plans'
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
  /** Not the first of the day. */
  again: boolean
}

/** The member's own check-ins of a day in a plan. */
export const ownCheckIns = async (planId: PlanId, type?: number, dataTime = today.value) =>
  listOf(await getUserPlanLog({ dataTime, planId, type }))

/** A tap on a plan's check-in button. */
export function useCheckIn({ done, reload, covered, open = push }: CheckInOptions) {
  const cover = useCover()

  const send = useHandIn({
    verb: '打卡',
    row: ({ planId }) => planId,
    ...newAmong<CheckIn, { id: number }>({
      shown: ({ planId, type, again }) => (again ? ownCheckIns(planId, type) : []),
      fetch: ({ planId, type }) => ownCheckIns(planId, type),
      key: ({ id }) => id,
      is: () => true,
      found: reload,
    }),
    async send({ planId }, signal) {
      const uncover = covered ? cover('打卡中...') : undefined
      try {
        await submitPlan({ planId, state: CHECK_IN.ONLY, timeDifference: timeDifference() }, { signal })
      } finally {
        uncover?.()
      }
    },
    refused: reload,
    done({ planId }) {
      toast('打卡成功')
      return done(planId)
    },
  })
  onReturn(send.look) // the same tap may mean the next check-in by now

  return useAction(
    async (planId: PlanId, plan: Pick<PlanSummary, 'planButtonState' | 'signTime' | 'isUpload' | 'type'>) => {
      const { planButtonState, signTime, isUpload, type } = plan
      if (planButtonState === BUTTON.DONE) return
      if (!isOpen(signTime)) return toast('不在打卡时间段')
      if (isUpload) return void (await open(PLAN_PAGES.photoCheckIn, { planId }))
      await send({ planId, type, again: planButtonState === BUTTON.AGAIN })
    },
    { row: (planId) => planId },
  )
}
