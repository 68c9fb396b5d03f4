import { computed } from 'vue'
import { deletePlan, getPlanDetails } from '@/apis/activity'
import { required } from '@/apis/http'
import { PLAN_TYPE, type PlanType } from '@/apis/records/plans'
import { dayOf } from '@/components/calendar/days'
import { useAction, useLater, useRecord } from '@/habits'
import { useErrand } from '@/habits/useErrand'
import { onReturn, setTitle, topPage, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goHome } from '@/services/wayOut'
import { useLog } from './log/useLog'
import { useCheckIn } from './useCheckIn'

/** The plan that the page's `planId` names, with today's log; `PlanPage` draws it. */
export function usePlan(type: PlanType) {
  const page = usePage()
  const later = useLater()
  const { planId } = page.query
  const shared = type === PLAN_TYPE.SHARED

  const record = useRecord(async () => {
    const plan = required(await getPlanDetails({ planId }))
    setTitle(required(plan.planName), page)
    return plan
  })
  onReturn(record.reload)

  const log = useLog(() => ({ planId, type, selectDay: shared ? undefined : dayOf() }))
  const visit = useErrand(log.reload)
  const refresh = () => Promise.all([record.reload(), log.reload()])

  const checkIn = useCheckIn({ covered: true, open: visit, done: refresh, failed: shared ? record.reload : undefined })

  const isOwner = computed(() => !shared || Boolean(record.data.value?.isCreate))
  const verb = () => (isOwner.value ? '删除' : '移除')
  const leave = useAction(
    async () => {
      await deletePlan({ cateId: record.data.value?.cateId, planId })
      toast(`${verb()}成功`)
      later(1500, goHome)
      return true
    },
    { untilGone: true },
  )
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
