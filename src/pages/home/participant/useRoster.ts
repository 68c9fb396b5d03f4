import { shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { deletePlan, getPlanDate } from '@/apis/plans'
import type { PlanDayRoster, PlanMemberStatus } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { useAction, useSelectedDay, useSubmission, usePagedList } from '@/composables'
import { showModal } from '@/platform/feedback'
import { getUserId } from '@/store/session'
import { today } from '@/store/today'
import { isRepeatedPage, toList } from '@/utils/lists'

const PAGE_SIZE = 30

/** The members of a shared plan, and which of them have checked in on the selected day. */
export function useRoster(planId: string) {
  const selectedDay = useSelectedDay()
  /**
   * The latest response. Besides one page of members, it contains the totals and says whether the user created the
   * plan.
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
    isIdempotent: true,
    // Despite its name, `deletePlan` removes only this member. Without a `userCode`, it would delete the plan.
    send: (userId, signal) => deletePlan({ cateId: roster.value?.cateId, planId, userCode: userId }, { signal }),
    lostResponseCheck: { wasReceived: async (userId) => !(await isPlanMember(planId, userId)) },
    onRejected: () => members.reload(),
    onSuccess: () => members.reload(),
  })
  const confirmAndRemoveMember = useAction(async ({ userId }: PlanMemberStatus) => {
    const isConfirmed = await showModal({ texts: '确定删除该参与者吗', confirmText: '确认' })
    if (isConfirmed) await removeMember(userId)
  })

  /** The plan's creator can remove all other members. */
  const canRemove = ({ userId }: PlanMemberStatus) =>
    Boolean(roster.value?.isCreate) && String(userId) !== String(getUserId())

  return { selectedDay, roster, members, canRemove, confirmAndRemoveMember }
}

/** Looks for the user on all pages of today's list. Like that of any day, it contains all members of the plan. */
async function isPlanMember(planId: string, userId: number): Promise<boolean> {
  let previousRows: PlanMemberStatus[] = []
  for (let currentPage = 1; ; currentPage++) {
    const fields = { time: today.value, currentPage, pageSize: PAGE_SIZE, planId }
    const response = requireData(await getPlanDate(fields))
    const rows = toList(response.planDateList)
    if (rows.some((row) => row.userId === userId)) return true

    const isLastPage = rows.length < PAGE_SIZE
    // Instead of an empty page after the last one, some servers send the last page again.
    const isAfterLastPage = isRepeatedPage(rows, previousRows, (row) => row.userId)
    if (isLastPage || isAfterLastPage) return false
    previousRows = rows
  }
}
