import { shallowRef, watch } from 'vue'
import { deletePlan, getPlanDate } from '@/apis/activity'
import { required } from '@/apis/http'
import type { PlanDayRoster, PlanParticipant } from '@/apis/records/plans'
import type { Day } from '@/components/calendar/days'
import { useAction, useDay, useHandIn, usePaged } from '@/habits'
import { showModal } from '@/platform/feedback'
import { userId as ownId } from '@/store/session'
import { today } from '@/store/today'
import { comesAgain, listOf } from '@/utils/lists'

const SIZE = 30

/** Who of a plan's members has checked in on a day. */
export function useRoster(planId: string) {
  const day = useDay()
  const roster = shallowRef<PlanDayRoster>()

  const list = usePaged<PlanParticipant, Day>({
    size: SIZE,
    filter: () => day.value,
    key: ({ userId }) => userId,
    async load({ page, size, filter: time, isLatest }) {
      const answer = required(await getPlanDate({ time, currentPage: page, pageSize: size, planId }))
      if (isLatest()) roster.value = answer
      return { rows: answer.planDateList }
    },
  })

  watch(day, () => {
    roster.value = undefined
    void list.reload({ clear: true })
  })

  async function isMember(userId: number): Promise<boolean> {
    let before: PlanParticipant[] = []
    for (let currentPage = 1; ; currentPage++) {
      const rows = listOf((await getPlanDate({ time: today.value, currentPage, pageSize: SIZE, planId }))?.planDateList)
      if (rows.some((row) => row.userId === userId)) return true
      if (rows.length < SIZE || comesAgain(rows, before, (row) => row.userId)) return false
      before = rows
    }
  }
  const send = useHandIn({
    row: (userCode: number) => userCode,
    verb: '删除',
    single: true,
    send: (userCode, signal) => deletePlan({ cateId: roster.value?.cateId, planId, userCode }, { signal }),
    arrived: async (userCode) => !(await isMember(userCode)),
    refused: () => list.reload(),
    done: () => list.reload(),
  })
  const remove = useAction(async ({ userId }: PlanParticipant) => {
    if (await showModal({ texts: '确定删除该参与者吗', confirmText: '确认' })) await send(userId)
  })

  /** Creators take others out of their plan, not themselves. */
  const canRemove = ({ userId }: PlanParticipant) =>
    Boolean(roster.value?.isCreate) && String(userId) !== String(ownId())

  return { day, roster, list, canRemove, remove }
}
