import { computed, shallowRef, watch } from 'vue'
import { isRefusal, required } from '@/apis/http'
import { adjournmentApplication, helpOtherSignUp, signUpActivityList, studentDetail } from '@/apis/practice'
import { STUDENT_TICKET, TICKET_CODE } from '@/apis/records/tickets'
import { GONE_ORDER } from '@/features/tickets/students'
import { useAction, useHandIn, useLater, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { goOn } from '@/services/wayOut'
import { listOf } from '@/utils/lists'

/** One student's order, and what staff may do with its tickets. */
export function useStudent() {
  const { orderId = '' } = usePage().query
  const later = useLater()
  const student = useRecord(() => studentDetail({ orderId }))
  const open = useRecord(() => signUpActivityList({ orderId }))
  const activities = computed(() => open.data.value?.activityList ?? [])
  watch(student.failure, (failure) => isRefusal(failure) && later(1500, goOn))

  /** The cards on screen are out of date, and take no tap. */
  const stale = shallowRef(false)
  async function reload() {
    await Promise.all([student.reload(), open.reload()])
    stale.value = false
  }
  onReturn(reload)

  let gone = false
  /** A change of one ticket, which ends the state that it was in. */
  const useChange = <T extends { ticketId: number }>(
    verb: string,
    state: number,
    send: (what: T, signal: AbortSignal) => Promise<unknown>,
  ) =>
    useHandIn({
      verb,
      single: true,
      row: ({ ticketId }: T) => ticketId,
      send(what: T, signal) {
        stale.value = true
        return send(what, signal).finally(() => later(1500, () => (gone ? goOn() : reload())))
      },
      async arrived({ ticketId }) {
        const { ticketList } = required(await studentDetail({ orderId }))
        const ticket = listOf(ticketList).find((one) => String(one.ticketId) === String(ticketId))
        return ticket && (ticket.ticketStatus ?? 0) !== state
      },
      refused({ code }) {
        if (code !== TICKET_CODE.STUDENT_GONE) return
        storage.set(GONE_ORDER, Number(orderId))
        gone = true
      },
      done: () => toast(`${verb}成功`, undefined, 'success'),
    })
  const signUp = useChange(
    '报名',
    STUDENT_TICKET.FREE,
    (what: { ticketId: number; activityId: number; typeId?: number }, signal) => helpOtherSignUp(what, { signal }),
  )
  const postpone = useChange('延期', STUDENT_TICKET.SIGNED_UP, (what, signal) =>
    adjournmentApplication(what, { signal }),
  )

  return {
    student,
    stale,
    choices: computed(() =>
      activities.value.map(({ activityId, activityName }) => ({ value: activityId, label: activityName })),
    ),
    nothingOpen() {
      toast(open.failed.value || '暂无报名中的活动')
      later(1500, reload)
    },
    signUp(ticketId: number, chosen?: number) {
      const activity = activities.value.find(({ activityId }) => activityId === chosen)
      if (activity) void signUp({ ticketId, activityId: activity.activityId, typeId: activity.typeId })
    },
    postpone: useAction(async (ticketId: number) => {
      const texts = '请先和学员沟通，确认其由于个人原因无法参加本次活动。'
      if (await showModal({ title: '温馨提示', texts, confirmText: '延期' })) await postpone({ ticketId })
    }),
  }
}
