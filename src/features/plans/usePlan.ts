import { computed, watch } from 'vue'
import { deletePlan, getPlanDetails, getUserPlanList } from '@/apis/activity'
import { required } from '@/apis/http'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { useAction, useHandIn, useLater, useRecord } from '@/habits'
import { useErrand } from '@/habits/useErrand'
import { onReturn, setTitle, topPage, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goHome } from '@/services/wayOut'
import { needLogin } from '@/store/gate'
import { today } from '@/store/today'
import { listOf } from '@/utils/lists'
import { useLog } from './log/useLog'
import { checkedIn } from './rules'
import { useCheckIn } from './useCheckIn'

/** The plan that the page's `planId` names, with today's log; `PlanPage` draws it. */
export function usePlan(type: PlanType) {
  const page = usePage()
  const later = useLater()
  const { planId } = page.query
  const shared = type === PLAN_TYPE.SHARED

  const record = useRecord(
    async () => {
      if (!shared) needLogin()
      const plan = required(await getPlanDetails({ planId }))
      setTitle(plan.planName ?? '', page)
      return plan
    },
    { daily: true },
  )
  onReturn(record.reload)

  const log = useLog(() => ({ planId, type, selectDay: shared ? undefined : today.value }))
  const visit = useErrand(log.reload)
  const refresh = () => Promise.all([record.reload(), log.reload()])
  watch(today, () => log.reload({ clear: true }))

  const checkIn = useCheckIn({
    covered: true,
    open: visit,
    done() {
      if (record.data.value) record.data.value = checkedIn(record.data.value)
      return refresh()
    },
    reload: refresh,
  })

  const isOwner = computed(() => !shared || Boolean(record.data.value?.isCreate))
  const verb = () => (isOwner.value ? '删除' : '移除')
  const leave = useHandIn({
    verb: '移除',
    single: true,
    send: (_: void, signal) => deletePlan({ cateId: record.data.value?.cateId, planId }, { signal }),
    async arrived() {
      const { personalPlanList, sharePlanList } = (await getUserPlanList()) ?? {}
      return ![...listOf(personalPlanList), ...listOf(sharePlanList)].some((one) => String(one.planId) === planId)
    },
    untilGone: true,
    done() {
      toast(`${verb()}成功`)
      later(1500, goHome)
    },
  })
  // A shared plan's question stays after a failure.
  const askToLeave = useAction(async () => {
    while (!leave.running.value && topPage.value === page) {
      if (!(await showModal({ texts: `确定${verb()}当前计划吗`, confirmText: '确认' }))) return
      if ((await leave()) || !shared) return
    }
  })

  return { planId, type, record, log, isOwner, visit, refresh, checkIn, askToLeave }
}
export type OpenPlan = ReturnType<typeof usePlan>
