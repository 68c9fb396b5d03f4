import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { getPlanDetails } from '@/apis/plans'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useRequest } from '@/composables'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'
import { onReturn, setTitle, usePage } from '@/navigation'
import { assertLoggedIn } from '@/store/gate'
import { today } from '@/store/today'
import { usePlanLog } from './log/usePlanLog'
import { applyCheckIn } from './rules'
import { useCheckIn } from './useCheckIn'
import { usePlanRemoval } from './usePlanRemoval'

export type PlanState = ReturnType<typeof usePlan>

/**
 * The state of `PlanPage`: the plan whose id is in the page's query, today's check-ins, and the actions of its members.
 */
export function usePlan(type: PlanType) {
  const page = usePage()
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

  // For a shared plan, `selectDay` stands for a whole month. Without it, the server sends today's check-ins.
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
  const confirmAndRemove = usePlanRemoval({
    type,
    isOwner: () => isOwner.value,
    getTemplateId: () => planRequest.data.value?.cateId,
  })

  return { planId, type, planRequest, log, isOwner, openAndRefresh, reloadAll, checkIn, confirmAndRemove }
}
