import { shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { deletePlan, getPlanDate } from '@/apis/plans'
import type { PlanDayRoster, PlanMemberStatus } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { useAction, useSelectedDay, useSubmission, usePagedList } from '@/composables'
import { showModal } from '@/platform/feedback'
import { getUserId } from '@/store/session'
import { today } from '@/store/today'
import { loadAllPages } from '@/utils/allPages'
import { toList } from '@/utils/lists'

const PAGE_SIZE = 30

/** The members of a shared plan, and which of them have checked in on the selected day. */
export function useRoster(planId: string) {
  const selectedDay = useSelectedDay()
  /**
   * The latest response for the selected day. Besides one page of members, which `members` shows, it contains the
   * totals and says whether the user created the plan.
   */
  const roster = shallowRef<PlanDayRoster>()

  const members = usePagedList<PlanMemberStatus, Day>({
    size: PAGE_SIZE,
    getFilter: () => selectedDay.value,
    getKey: ({ userId }) => userId,
    async load({ page, size, filter: day, isLatest }) {
      const response = requireData(await getPlanDate({ time: day, currentPage: page, pageSize: size, planId }))
      if (isLatest()) roster.value = response
      return { rows: response.planDateList }
    },
  })

  watch(selectedDay, () => {
    roster.value = undefined
    void members.reload({ clear: true })
  })

  const removeMember = useSubmission({
    getLockKey: (userId: number) => userId,
    verb: '删除',
    isSafeToResend: true,
    // With a `userCode`, `deletePlan` only removes this member. Without one, it would delete the whole plan.
    send: (userId, signal) => deletePlan({ cateId: roster.value?.cateId, planId, userCode: userId }, { signal }),
    lostResponseCheck: { wasReceived: async (userId) => !(await isPlanMember(planId, userId)) },
    onRejected: () => members.reload(),
    onSuccess: () => members.reload(),
  })
  const confirmAndRemoveMember = useAction(async ({ userId }: PlanMemberStatus) => {
    const isConfirmed = await showModal({ texts: '确定删除该参与者吗', confirmText: '确认' })
    if (isConfirmed) await removeMember(userId)
  })

  /** Whether the user can remove a member. The plan's creator can remove all others. */
  const canRemove = ({ userId }: PlanMemberStatus) =>
    Boolean(roster.value?.isCreate) && String(userId) !== String(getUserId())

  return { selectedDay, roster, members, canRemove, confirmAndRemoveMember }
}

async function isPlanMember(planId: string, userId: number): Promise<boolean> {
  const members = await loadAllPages(
    async (currentPage) => {
      // The list of each day contains all members of the plan, so today's will do.
      const response = requireData(await getPlanDate({ time: today.value, currentPage, pageSize: PAGE_SIZE, planId }))
      return toList(response.planDateList)
    },
    { pageSize: PAGE_SIZE },
  )
  return members.some((member) => member.userId === userId)
}
