import { ref, shallowRef } from 'vue'
import { deletePlan, getPlanDate } from '@/apis/activity'
import { required } from '@/apis/http'
import type { PlanDayRoster, PlanParticipant } from '@/apis/records/plans'
import { dayOf, type Day } from '@/components/calendar/days'
import { useAction, usePaged } from '@/habits'
import { showModal } from '@/platform/feedback'

/** Who of a plan's members has checked in on a day. */
export function useRoster(planId: string) {
  const day = ref(dayOf())
  const roster = shallowRef<PlanDayRoster>()

  const list = usePaged<PlanParticipant, Day>({
    size: 30,
    filter: () => day.value,
    key: ({ userId }) => userId,
    async load({ page, size, filter: time, isLatest }) {
      const answer = required(await getPlanDate({ time, currentPage: page, pageSize: size, planId }))
      if (isLatest()) roster.value = answer
      return { rows: answer.planDateList }
    },
  })

  function showDay() {
    roster.value = undefined
    void list.reload({ clear: true })
  }

  const remove = useAction(async ({ userId }: PlanParticipant) => {
    if (!(await showModal({ texts: '确定删除该参与者吗', confirmText: '确认' }))) return
    await deletePlan({ cateId: roster.value?.cateId, planId, userCode: userId })
    await list.reload()
  })

  return { day, roster, list, showDay, remove }
}
