import { watch } from 'vue'
import { requireData } from '@/apis/http'
import { getPlanDetails } from '@/apis/plans'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useRequest } from '@/composables'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'
import { onReturn, setTitle, usePage } from '@/navigation'
import { requireLoginOrThrow } from '@/store/gate'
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

  // What is loaded again, and when:
  // - at midnight and after a check-in, the plan and its log
  // - on each return to the page, the plan
  // - on the return from a page that `openAndRefresh` has opened, also the log: the user may have checked in there
  const planRequest = useRequest(
    async () => {
      // Guests can look at a shared plan, but not at a personal one.
      if (!isShared) requireLoginOrThrow()
      const plan = requireData(await getPlanDetails({ planId }))
      // The user may have opened another page while the plan was loading.
      setTitle(plan.planName ?? '', page)
      return plan
    },
    { reloadAtMidnight: true },
  )

  // The log shows today's check-ins. For a shared plan, the server sends these if `selectDay` is missing: any day would
  // stand for its whole month.
  const log = usePlanLog(() => ({ planId, type, selectDay: isShared ? undefined : today.value }))
  watch(today, () => log.reload({ clear: true }))
  onReturn(planRequest.reload)
  const openAndRefresh = useRefreshOnReturn(log.reload)

  const reloadAll = () => Promise.all([planRequest.reload(), log.reload()])

  const checkIn = useCheckIn({
    blocksPage: true,
    openPage: openAndRefresh,
    onCheckedIn() {
      // Shows the check-in immediately, without waiting for the reload.
      const plan = planRequest.data.value
      if (plan) planRequest.data.value = applyCheckIn(plan)
      return reloadAll()
    },
    reload: reloadAll,
  })

  const isOwner = () => !isShared || Boolean(planRequest.data.value?.isCreate)
  const confirmAndRemove = usePlanRemoval({
    type,
    isOwner,
    getTemplateId: () => planRequest.data.value?.cateId,
  })

  return { planId, type, planRequest, log, isOwner, openAndRefresh, reloadAll, checkIn, confirmAndRemove }
}
