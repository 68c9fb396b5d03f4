import { computed } from 'vue'
import { requireData } from '@/apis/http'
import { STUDENT_TICKET_STATUS } from '@/apis/records/studentOrders'
import { TICKET_ERROR } from '@/apis/records/tickets'
import { adjournmentApplication, helpOtherSignUp, studentDetail } from '@/apis/tickets'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers/classes'
import { goBackOrHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'
import type { StudentState } from './useStudent'

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

interface TicketChange<T> {
  /** What the user calls the change, in Chinese. */
  verb: string
  /** The status that the ticket has before the change, and never again afterwards. One of `STUDENT_TICKET_STATUS`. */
  oldStatus: number
  send(change: T, signal: AbortSignal): Promise<unknown>
}

/** Salespeople can sign a student up for an activity, or postpone the student's ticket. */
export function useTicketChanges({ orderId, activitiesRequest, activities, isOutdated, reload }: StudentState) {
  const runLater = usePageTimeout()

  /** The server has rejected a change because the student's account no longer exists. */
  let isStudentDeleted = false

  const useTicketChange = <T extends { ticketId: number }>({ verb, oldStatus, send }: TicketChange<T>) =>
    useSubmission({
      verb,
      isIdempotent: true,
      getLockKey: ({ ticketId }: T) => ticketId,
      async send(change: T, signal) {
        isOutdated.value = true
        try {
          return await send(change, signal)
        } finally {
          // Until then, the user reads the message about the result.
          runLater(MESSAGE_MS, () => (isStudentDeleted ? goBackOrHome() : reload()))
        }
      },
      lostResponseCheck: {
        async wasReceived({ ticketId }) {
          const { ticketList } = requireData(await studentDetail({ orderId }))
          const ticket = toList(ticketList).find((row) => String(row.ticketId) === String(ticketId))
          if (!ticket) return 'unknown'
          return (ticket.ticketStatus ?? 0) !== oldStatus
        },
      },
      onRejected({ code }) {
        if (code !== TICKET_ERROR.STUDENT_DELETED) return
        deletedStudentOrderId.set(Number(orderId))
        isStudentDeleted = true
      },
      onSuccess: () => toast(`${verb}成功`, undefined, 'success'),
    })

  const sendSignUp = useTicketChange({
    verb: '报名',
    oldStatus: STUDENT_TICKET_STATUS.UNUSED,
    send: (change: { ticketId: number; activityId: number; typeId?: number }, signal) =>
      helpOtherSignUp(change, { signal }),
  })
  const sendPostponement = useTicketChange({
    verb: '延期',
    oldStatus: STUDENT_TICKET_STATUS.SIGNED_UP,
    send: (change, signal) => adjournmentApplication(change, { signal }),
  })

  return {
    activityOptions: computed(() =>
      activities.value.map(({ activityId, activityName }) => ({ value: activityId, label: activityName })),
    ),
    /** Explains why there are no activities to choose from. */
    showNoActivities() {
      toast(activitiesRequest.errorMessage.value || '暂无报名中的活动')
      runLater(MESSAGE_MS, reload)
    },
    signUp(ticketId: number, chosenActivityId?: number) {
      const activity = activities.value.find(({ activityId }) => activityId === chosenActivityId)
      if (activity) void sendSignUp({ ticketId, activityId: activity.activityId, typeId: activity.typeId })
    },
    postpone: useAction(async (ticketId: number) => {
      const texts = '请先和学员沟通，确认其由于个人原因无法参加本次活动。'
      const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '延期' })
      if (isConfirmed) await sendPostponement({ ticketId })
    }),
  }
}
