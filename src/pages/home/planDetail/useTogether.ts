/*
 * Builds the actions of a shared plan's page on top of the plan state that the caller passes in.
 * Each action that the page calls passes the gate first, and then checks the plan to choose
 * between going on and showing a toast, or between joining and checking in. Both outcomes of a
 * join run `refresh`, so `record` catches up with the server.
 */
import { addPlan, getPlanDetails } from '@/apis/activity'
import { required } from '@/apis/http'
import type { PlanDetail } from '@/apis/records/plans'
import { PLAN_PAGES } from '@/features/plans/pages'
import { isOutsider } from '@/features/plans/rules'
import type { OpenPlan } from '@/features/plans/usePlan'
import { useCover, useHandIn } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'
import { passGate } from '@/store/gate'
import { ownName } from '@/store/session'

const CAME = { BY_THEMSELVES: 1, INVITED: 2 }

/** What only a shared plan has: joining, inviting, and the pages of its members. */
export function useTogether({ planId, record, refresh, checkIn, visit }: OpenPlan) {
  const { promoteId } = usePage().query
  const cover = useCover()
  setPromoteId(promoteId)

  // The defaults cover the time before `record` has data: the title is then empty, and the text
  // doesn't contain "undefined".
  const share = useShare(() => {
    const { planName = '', planImage } = record.data.value ?? {}
    return {
      path: `/${PLAN_PAGES.shared}?${new URLSearchParams({ planId })}`,
      title: planName,
      content: `${ownName()}邀您一起${planName}`,
      logo: planImage,
    }
  })

  const join = useHandIn({
    verb: '加入',
    single: true,
    async send(cateId: number | undefined, signal) {
      const uncover = cover('加载中...')
      try {
        // A link with a `promoteId` sends `source` 2. Without one, or with an empty one, it sends
        // 1.
        await addPlan({ cateId, planId, source: promoteId ? CAME.INVITED : CAME.BY_THEMSELVES }, { signal })
      } finally {
        // Also runs if `addPlan` rejects, so the cover can't stay on the page. The error still
        // reaches `useHandIn`.
        uncover()
      }
    },
    // Asks the server again, because `record` may still hold the plan from before the join.
    arrived: async () => !isOutsider(required(await getPlanDetails({ planId }))),
    refused: refresh, // it may be full, or the member's own by now
    done: refresh,
  })

  function press(plan: PlanDetail) {
    if (passGate()) void (isOutsider(plan) ? join(plan.cateId) : checkIn(planId, plan))
  }

  function invite({ isAll, isCreate }: PlanDetail) {
    if (!passGate()) return
    if (isAll || isCreate) share.open()
    else toast('该计划仅创建人可以邀请')
  }

  function openForMembers(path: string) {
    if (!passGate()) return
    if (isOutsider(record.data.value)) toast('您未加入该计划，无法查看')
    else void visit(path, { planId })
  }

  return { share, press, invite, openForMembers }
}
