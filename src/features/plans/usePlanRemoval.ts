import { deletePlan, getUserPlanList } from '@/apis/plans'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { topPage, usePage } from '@/navigation'
import { showModal, toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'

interface PlanRemovalOptions {
  type: PlanType
  /** The owner deletes the plan. Other members only leave it. */
  isOwner(): boolean
  getTemplateId(): number | undefined
}

/** Returns an action that removes the plan of the page from the user's plans, after the user has confirmed it. */
export function usePlanRemoval({ type, isOwner, getTemplateId }: PlanRemovalOptions) {
  const page = usePage()
  const { planId } = page.query
  const runLater = usePageTimeout()
  const getVerb = () => (isOwner() ? '删除' : '移除')

  const removePlan = useSubmission({
    verb: '移除',
    isIdempotent: true,
    send: (_: void, signal) => deletePlan({ cateId: getTemplateId(), planId }, { signal }),
    lostResponseCheck: {
      async wasReceived() {
        const { personalPlanList, sharePlanList } = (await getUserPlanList()) ?? {}
        const remainingPlans = [...toList(personalPlanList), ...toList(sharePlanList)]
        return !remainingPlans.some((plan) => String(plan.planId) === planId)
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(`${getVerb()}成功`)
      runLater(MESSAGE_READING_MS, goHome)
    },
  })

  return useAction(async () => {
    while (!removePlan.isRunning.value && topPage.value === page) {
      const isConfirmed = await showModal({ texts: `确定${getVerb()}当前计划吗`, confirmText: '确认' })
      if (!isConfirmed) return
      const isRemoved = await removePlan()
      // After a failure, the question appears again if the plan is a shared one.
      if (isRemoved || type === PLAN_TYPE.PERSONAL) return
    }
  })
}
