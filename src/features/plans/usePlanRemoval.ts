import { requireData } from '@/apis/http'
import { deletePlan, getUserPlanList } from '@/apis/plans'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { topPage, usePage } from '@/navigation'
import { showModal, toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'

interface PlanRemovalOptions {
  type: PlanType
  /** Whether the user owns the plan. The owner deletes it, and other members only leave it. */
  isOwner(): boolean
  /** Returns the id of the template from which the plan was made. The server calls it `cateId`. */
  getTemplateId(): number | undefined
}

/** Returns an action that asks the user for confirmation, and then deletes or leaves the plan that the page shows. */
export function usePlanRemoval({ type, isOwner, getTemplateId }: PlanRemovalOptions) {
  const page = usePage()
  const { planId } = page.query
  const runLater = usePageTimeout()
  const getVerb = () => (isOwner() ? '删除' : '移除')

  const removePlan = useSubmission({
    // 移除 (remove) is right for owners and members. `getVerb` can't be used here: this runs before the plan is loaded,
    // when the app doesn't know yet whether the user is its owner.
    verb: '移除',
    isSafeToResend: true,
    send: (_: void, signal) => deletePlan({ cateId: getTemplateId(), planId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const { personalPlanList, sharePlanList } = requireData(await getUserPlanList())
        const remainingPlans = [...toList(personalPlanList), ...toList(sharePlanList)]
        return !remainingPlans.some((plan) => String(plan.planId) === planId) // Values of a query are strings.
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(`${getVerb()}成功`)
      runLater(MESSAGE_READING_MS, goHome)
    },
  })

  /** Whether the page asks again after a failure. On the page of a personal plan, the user has to tap again. */
  const asksAgainAfterFailure = type === PLAN_TYPE.SHARED

  return useAction(async () => {
    const isPageOnTop = () => topPage.value === page
    // `removePlan` stays locked after a success, until the home tab opens.
    const isPlanRemoved = () => removePlan.isLocked.value
    while (isPageOnTop() && !isPlanRemoved()) {
      const isConfirmed = await showModal({ texts: `确定${getVerb()}当前计划吗`, confirmText: '确认' })
      if (!isConfirmed) return
      const isRemoved = await removePlan()
      if (isRemoved || !asksAgainAfterFailure) return
    }
  })
}
