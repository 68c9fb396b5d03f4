import { computed } from 'vue'
import { requireData } from '@/apis/http'
import { STUDENT_TICKET_STATUS } from '@/apis/records/studentOrders'
import { TICKET_ERROR } from '@/apis/records/tickets'
import { adjournmentApplication as postponeTicket, helpOtherSignUp, studentDetail } from '@/apis/tickets'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { MESSAGE_READING_MS, showModal, toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers/classes'
import { goBackOrHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'
import type { StudentState } from './useStudent'

interface TicketSubmissionOptions<Fields> {
  /** The Chinese word for the change in messages to the user. */
  verb: string
  /** One of `STUDENT_TICKET_STATUS`. If the ticket has another status, the server has received the change. */
  statusBefore: number
  sendRequest(fields: Fields, signal: AbortSignal): Promise<unknown>
}

/** Salespeople can sign a student up for an activity, or postpone the student's ticket. */
export function useTicketChanges({ orderId, activitiesRequest, activities, isOutdated, reload }: StudentState) {
  const runLater = usePageTimeout()

  /** The server has rejected a change because the student's account no longer exists. */
  let isStudentDeleted = false
  const leaveOrReload = () => (isStudentDeleted ? goBackOrHome() : reload())

  function useTicketSubmission<Fields extends { ticketId: number }>(options: TicketSubmissionOptions<Fields>) {
    const { verb, statusBefore, sendRequest } = options
    return useSubmission({
      verb,
      isIdempotent: true, // The server rejects a second request, because the ticket has another status by then.
      getLockKey: ({ ticketId }: Fields) => ticketId,
      async send(fields: Fields, signal) {
        isOutdated.value = true // Disables the buttons of all tickets until `reload` has run.
        try {
          return await sendRequest(fields, signal)
        } finally {
          // Meanwhile the user reads the message about the result, and `onRejected` may set `isStudentDeleted`.
          runLater(MESSAGE_READING_MS, leaveOrReload)
        }
      },
      lostResponseCheck: {
        async wasReceived({ ticketId }) {
          const { ticketList } = requireData(await studentDetail({ orderId }))
          const ticket = toList(ticketList).find((row) => String(row.ticketId) === String(ticketId))
          if (!ticket) return 'unknown'
          const currentStatus = ticket.ticketStatus ?? STUDENT_TICKET_STATUS.UNUSED
          return currentStatus !== statusBefore
        },
      },
      onRejected({ code }) {
        if (code !== TICKET_ERROR.STUDENT_DELETED) return
        isStudentDeleted = true
        // The list of students reads this, and marks the student as deleted.
        deletedStudentOrderId.set(Number(orderId))
      },
      onSuccess: () => toast(`${verb}成功`, undefined, 'success'),
    })
  }

  const sendSignUp = useTicketSubmission({
    verb: '报名',
    statusBefore: STUDENT_TICKET_STATUS.UNUSED,
    sendRequest: (fields: { ticketId: number; activityId: number; typeId?: number }, signal) =>
      helpOtherSignUp(fields, { signal }),
  })
  const sendPostponement = useTicketSubmission({
    verb: '延期',
    statusBefore: STUDENT_TICKET_STATUS.SIGNED_UP,
    sendRequest: (fields, signal) => postponeTicket(fields, { signal }),
  })

  const activityOptions = computed(() =>
    activities.value.map(({ activityId, activityName }) => ({ value: activityId, label: activityName })),
  )

  /** Explains why there are no activities to choose from, and then loads them again. */
  function explainMissingActivities() {
    toast(activitiesRequest.errorMessage.value || '暂无报名中的活动')
    runLater(MESSAGE_READING_MS, reload)
  }

  function signUp(ticketId: number, chosenActivityId?: number) {
    const activity = activities.value.find(({ activityId }) => activityId === chosenActivityId)
    if (activity) void sendSignUp({ ticketId, activityId: activity.activityId, typeId: activity.typeId })
  }

  const postpone = useAction(async (ticketId: number) => {
    const texts = '请先和学员沟通，确认其由于个人原因无法参加本次活动。'
    const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '延期' })
    if (isConfirmed) await sendPostponement({ ticketId })
  })

  return { activityOptions, explainMissingActivities, signUp, postpone }
}
