import { requireData } from '@/apis/http'
import { addPlan, getPlanDetails } from '@/apis/plans'
import type { PlanDetail } from '@/apis/records/plans'
import { PLAN_PAGES } from '@/features/plans/pages'
import { isOutsider } from '@/features/plans/rules'
import type { PlanState } from '@/features/plans/usePlan'
import { useLoadingOverlay, useSubmission } from '@/composables'
import { buildLink, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoter } from '@/services/promotion'
import { useShare } from '@/services/share'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { getUserName } from '@/store/session'

/** The server's codes for how a user found the plan. */
const JOIN_SOURCE = { OWN_INITIATIVE: 1, INVITATION: 2 }

/**
 * The actions that only the page of a shared plan has: the user can join the plan, invite others, and open pages that
 * are only for members.
 */
export function useSharedPlan({ planId, planRequest, reloadAll, checkIn, openAndRefresh }: PlanState) {
  /** The id of the user who has shared the link to this page. `useShare` adds such an id to each link. */
  const { promoteId } = usePage().query
  const showOverlay = useLoadingOverlay()
  setPromoter(promoteId)

  const share = useShare(() => {
    const { planName = '', planImage } = planRequest.data.value ?? {}
    return {
      path: buildLink(PLAN_PAGES.sharedPlan, { planId }),
      title: planName,
      content: `${getUserName()}邀您一起${planName}`,
      logo: planImage,
    }
  })

  const joinPlan = useSubmission({
    verb: '加入',
    isSafeToResend: true, // The server rejects users who are members already.
    async send(templateId: number | undefined, signal) {
      const hideOverlay = showOverlay('加载中...')
      const source = promoteId ? JOIN_SOURCE.INVITATION : JOIN_SOURCE.OWN_INITIATIVE
      try {
        // The server calls the template, from which the plan was created, a category.
        await addPlan({ cateId: templateId, planId, source }, { signal })
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: {
      async wasReceived() {
        const plan = requireData(await getPlanDetails({ planId }))
        return !isOutsider(plan)
      },
    },
    // The page may be outdated. For example, the user may have joined the plan on another phone.
    onRejected: reloadAll,
    onSuccess: reloadAll,
  })

  /** Runs when the user taps the page's main button, which is for joining the plan until they are a member. */
  function joinOrCheckIn(plan: PlanDetail) {
    if (!requireLoginAndPhoneNumber()) return
    if (isOutsider(plan)) void joinPlan(plan.cateId)
    else void checkIn(planId, plan)
  }

  function invite({ isAll: canEveryoneInvite, isCreate: isCreator }: PlanDetail) {
    if (!requireLoginAndPhoneNumber()) return
    if (canEveryoneInvite || isCreator) share.open()
    else toast('该计划仅创建人可以邀请')
  }

  /** Opens a page that only members may see. When the user comes back, the plan's check-ins are loaded again. */
  function openMembersPage(path: string) {
    if (!requireLoginAndPhoneNumber()) return
    if (isOutsider(planRequest.data.value)) toast('您未加入该计划，无法查看')
    else void openAndRefresh(path, { planId })
  }

  return { share, joinOrCheckIn, invite, openMembersPage }
}
