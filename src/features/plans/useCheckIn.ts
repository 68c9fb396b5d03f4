import { submitPlan } from '@/apis/activity'
import { BUTTON, CHECK_IN, type PlanSummary } from '@/apis/records/plans'
import { useAction, useCover } from '@/habits'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { PLAN_PAGES } from './pages'
import { isOpen, timeDifference } from './rules'

interface CheckInOptions {
  /** Loads the plan's new state; the next tap counts only after it. */
  done(): Promise<unknown>
  failed?(): unknown
  /** The page is covered meanwhile. */
  covered?: boolean
  /** Opens the page for photos. */
  open?: typeof push
}

/** A tap on a plan's check-in button. */
export function useCheckIn({ done, failed, covered, open = push }: CheckInOptions) {
  const cover = useCover()

  async function send(planId: number | string) {
    const uncover = covered ? cover('打卡中...') : undefined
    try {
      await submitPlan({ planId, state: CHECK_IN.ONLY, timeDifference: timeDifference() })
    } catch (error) {
      failed?.()
      throw error
    } finally {
      uncover?.()
    }
  }

  return useAction(
    async (planId: number | string, plan: Pick<PlanSummary, 'planButtonState' | 'signTime' | 'isUpload'>) => {
      if (plan.planButtonState === BUTTON.DONE) return
      if (!isOpen(plan.signTime)) return toast('不在打卡时间段')
      if (plan.isUpload) return void (await open(PLAN_PAGES.photoCheckIn, { planId }))
      await send(planId)
      toast('打卡成功')
      await done()
    },
  )
}
