import { requireData } from '@/apis/http'
import { addPlan, getPlanDetails } from '@/apis/plans'
import type { PlanDetail } from '@/apis/records/plans'
import { PLAN_PAGES } from '@/features/plans/pages'
import { isOutsider } from '@/features/plans/rules'
import type { PlanState } from '@/features/plans/usePlan'
import { useLoadingOverlay, useSubmission } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoteId } from '@/services/promotion'
import { useShare } from '@/services/share'
import { requireLoginAndPhone } from '@/store/gate'
import { getUserName } from '@/store/session'

/** The server's codes for how a user found the plan. */
const JOIN_SOURCE = { OWN_INITIATIVE: 1, INVITATION: 2 }

/** What only the page of a shared plan has: joining the plan, inviting others, and links to pages for members. */
export function useSharedPlan({ planId, planRequest, reloadAll, checkIn, openAndRefresh }: PlanState) {
  const { promoteId } = usePage().query
  const showOverlay = useLoadingOverlay()
  setPromoteId(promoteId)

  const share = useShare(() => {
    const { planName = '', planImage } = planRequest.data.value ?? {}
    return {
      path: `/${PLAN_PAGES.sharedPlan}?${new URLSearchParams({ planId })}`,
      title: planName,
      content: `${getUserName()}邀您一起${planName}`,
      logo: planImage,
    }
  })

  const join = useSubmission({
    verb: '加入',
    isIdempotent: true,
    async send(cateId: number | undefined, signal) {
      const hideOverlay = showOverlay('加载中...')
      const source = promoteId ? JOIN_SOURCE.INVITATION : JOIN_SOURCE.OWN_INITIATIVE
      try {
        await addPlan({ cateId, planId, source }, { signal })
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: { wasReceived: async () => !isOutsider(requireData(await getPlanDetails({ planId }))) },
    // The page may be outdated. For example, the user may have joined the plan on another phone.
    onRejected: reloadAll,
    onSuccess: reloadAll,
  })

  function joinOrCheckIn(plan: PlanDetail) {
    if (!requireLoginAndPhone()) return
    if (isOutsider(plan)) void join(plan.cateId)
    else void checkIn(planId, plan)
  }

  function invite({ isAll, isCreate }: PlanDetail) {
    if (!requireLoginAndPhone()) return
    if (isAll || isCreate) share.open()
    else toast('该计划仅创建人可以邀请')
  }

  /** Opens a page that only members may see. */
  function openMembersPage(path: string) {
    if (!requireLoginAndPhone()) return
    if (isOutsider(planRequest.data.value)) toast('您未加入该计划，无法查看')
    else void openAndRefresh(path, { planId })
  }

  return { share, joinOrCheckIn, invite, openMembersPage }
}
