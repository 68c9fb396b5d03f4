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
  /** The latest response. Besides the members, it contains the totals. */
  const roster = shallowRef<PlanDayRoster>()

  const members = usePagedList<PlanMemberStatus, Day>({
    size: PAGE_SIZE,
    getFilter: () => selectedDay.value,
    getKey: ({ userId }) => userId,
    async load({ page, size, filter: time, isLatest }) {
      const response = requireData(await getPlanDate({ time, currentPage: page, pageSize: size, planId }))
      if (isLatest()) roster.value = response
      return { rows: response.planDateList }
    },
  })

  watch(selectedDay, () => {
    roster.value = undefined
    void members.reload({ clear: true })
  })

  /** Looks for the user on all pages of the list. */
  async function isMember(userId: number): Promise<boolean> {
    let previousRows: PlanMemberStatus[] = []
    for (let currentPage = 1; ; currentPage++) {
      const response = await getPlanDate({ time: today.value, currentPage, pageSize: PAGE_SIZE, planId })
      const rows = toList(response?.planDateList)
      if (rows.some((row) => row.userId === userId)) return true
      if (rows.length < PAGE_SIZE || isRepeatedPage(rows, previousRows, (row) => row.userId)) return false
      previousRows = rows
    }
  }

  const removeMember = useSubmission({
    getLockKey: (userCode: number) => userCode,
    verb: '删除',
    isIdempotent: true,
    send: (userCode, signal) => deletePlan({ cateId: roster.value?.cateId, planId, userCode }, { signal }),
    lostResponseCheck: { wasReceived: async (userCode) => !(await isMember(userCode)) },
    onRejected: () => members.reload(),
    onSuccess: () => members.reload(),
  })
  const confirmAndRemove = useAction(async ({ userId }: PlanMemberStatus) => {
    const isConfirmed = await showModal({ texts: '确定删除该参与者吗', confirmText: '确认' })
    if (isConfirmed) await removeMember(userId)
  })

  /** The plan's creator can remove all other members. */
  const canRemove = ({ userId }: PlanMemberStatus) =>
    Boolean(roster.value?.isCreate) && String(userId) !== String(getUserId())

  return { selectedDay, roster, members, canRemove, confirmAndRemove }
}
