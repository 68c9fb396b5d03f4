import { computed, watch } from 'vue'
import { deletePlan, getPlanDetails, getUserPlanList } from '@/apis/activity'
import { requireData } from '@/apis/http'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useAction, useSubmission, usePageTimeout, useRequest } from '@/composables'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'
import { onReturn, setTitle, topPage, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import { assertLoggedIn } from '@/store/gate'
import { today } from '@/store/today'
import { toList } from '@/utils/lists'
import { usePlanLog } from './log/usePlanLog'
import { applyCheckIn } from './rules'
import { useCheckIn } from './useCheckIn'

export type PlanState = ReturnType<typeof usePlan>

/** Everything that `PlanPage` needs: the plan that the page's `planId` names, today's check-ins, and what the user can do. */
export function usePlan(type: PlanType) {
  const page = usePage()
  const runLater = usePageTimeout()
  const { planId } = page.query
  const isShared = type === PLAN_TYPE.SHARED

  const planRequest = useRequest(
    async () => {
      if (!isShared) assertLoggedIn()
      const plan = requireData(await getPlanDetails({ planId }))
      setTitle(plan.planName ?? '', page)
      return plan
    },
    { reloadAtMidnight: true },
  )
  onReturn(planRequest.reload)

  // For a shared plan, `selectDay` would name a whole month. Without it, the server sends today's check-ins.
  const log = usePlanLog(() => ({ planId, type, selectDay: isShared ? undefined : today.value }))
  const openAndRefresh = useRefreshOnReturn(log.reload)
  watch(today, () => log.reload({ clear: true }))

  const reloadAll = () => Promise.all([planRequest.reload(), log.reload()])

  const checkIn = useCheckIn({
    showsOverlay: true,
    openPage: openAndRefresh,
    onSuccess() {
      if (planRequest.data.value) planRequest.data.value = applyCheckIn(planRequest.data.value)
      return reloadAll()
    },
    reload: reloadAll,
  })

  const isOwner = computed(() => !isShared || Boolean(planRequest.data.value?.isCreate))
  /** The owner deletes the plan. Other members only leave it. */
  const getRemoveVerb = () => (isOwner.value ? '删除' : '移除')

  const removePlan = useSubmission({
    verb: '移除',
    isUnique: true,
    send: (_: void, signal) => deletePlan({ cateId: planRequest.data.value?.cateId, planId }, { signal }),
    receiptCheck: {
      async wasReceived() {
        const { personalPlanList, sharePlanList } = (await getUserPlanList()) ?? {}
        const remainingPlans = [...toList(personalPlanList), ...toList(sharePlanList)]
        return !remainingPlans.some((plan) => String(plan.planId) === planId)
      },
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast(`${getRemoveVerb()}成功`)
      runLater(1500, goHome)
    },
  })

  const confirmAndRemove = useAction(async () => {
    while (!removePlan.isRunning.value && topPage.value === page) {
      const isConfirmed = await showModal({ texts: `确定${getRemoveVerb()}当前计划吗`, confirmText: '确认' })
      if (!isConfirmed) return
      const isRemoved = await removePlan()
      // For a shared plan, the question appears again after a failure.
      if (isRemoved || !isShared) return
    }
  })

  return { planId, type, planRequest, log, isOwner, openAndRefresh, reloadAll, checkIn, confirmAndRemove }
}
