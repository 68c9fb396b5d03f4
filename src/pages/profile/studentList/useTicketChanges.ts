import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { STUDENT_TICKET_STATUS } from '@/apis/records/studentOrders'
import { TICKET_ERROR } from '@/apis/records/tickets'
import { postponeTicket, exchangeVoucherForStudent, studentDetail } from '@/apis/ticketSales'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { MESSAGE_READING_MS, showModal, toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers/classes'
import { goBackOrHome } from '@/services/leavePage'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'
import type { StudentState } from './useStudent'

/** Salespeople can sign a student up for an activity, or postpone the student's ticket. */
export function useTicketChanges({ orderId, activitiesRequest, activities, reload }: StudentState) {
  const runLater = usePageTimeout()
  /** Whether a change is being sent, or the page doesn't show its result yet. Meanwhile, no ticket can be changed. */
  const isChanging = shallowRef(false)

  /** Whether the server has rejected a change because the student's account no longer exists. */
  let isStudentDeleted = false
  function onStudentDeleted() {
    isStudentDeleted = true
    // The list of students reads this, and marks the student as deleted.
    deletedStudentOrderId.set(Number(orderId))
  }

  const sendSignUp = useTicketSubmission({
    verb: '报名',
    orderId,
    statusBefore: STUDENT_TICKET_STATUS.UNUSED,
    send: (fields: { ticketId: number; activityId: number; typeId?: number }, signal) =>
      exchangeVoucherForStudent(fields, { signal }),
    onStudentDeleted,
  })
  const sendPostponement = useTicketSubmission({
    verb: '延期',
    orderId,
    statusBefore: STUDENT_TICKET_STATUS.SIGNED_UP,
    send: (fields, signal) => postponeTicket(fields, { signal }),
    onStudentDeleted,
  })

  /** Sends a change. Once the user has read the message about its result, the page loads the tickets again. */
  async function changeTicket<Fields>(submitChange: (fields: Fields) => Promise<unknown>, fields: Fields) {
    isChanging.value = true
    await submitChange(fields)
    runLater(MESSAGE_READING_MS, async () => {
      if (isStudentDeleted) {
        await goBackOrHome()
        return
      }
      await reload()
      isChanging.value = false
    })
  }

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
    if (!activity) return // The activity was closed while the user was choosing.
    void changeTicket(sendSignUp, { ticketId, activityId: activity.activityId, typeId: activity.typeId })
  }

  const postpone = useAction(async (ticketId: number) => {
    const texts = '请先和学员沟通，确认其由于个人原因无法参加本次活动。'
    const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '延期' })
    if (isConfirmed) await changeTicket(sendPostponement, { ticketId })
  })

  return { activityOptions, isChanging, explainMissingActivities, signUp, postpone }
}

interface TicketSubmissionOptions<Fields> {
  /** The Chinese word for the change in messages to the user. */
  verb: string
  orderId: string
  /** The ticket's status before the change. If it has another one, the server has received the change. */
  statusBefore: CodeOf<typeof STUDENT_TICKET_STATUS>
  send(fields: Fields, signal: AbortSignal): Promise<unknown>
  onStudentDeleted(): void
}

/** Returns a submission that changes a ticket of the order. */
function useTicketSubmission<Fields extends { ticketId: number }>({
  verb,
  orderId,
  statusBefore,
  send,
  onStudentDeleted,
}: TicketSubmissionOptions<Fields>) {
  return useSubmission({
    verb,
    isSafeToResend: true, // The server rejects a second request, because the ticket has another status by then.
    getLockKey: ({ ticketId }: Fields) => ticketId, // Each ticket has its own attempts, whose responses may get lost.
    send,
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
      if (code === TICKET_ERROR.STUDENT_DELETED) onStudentDeleted()
    },
    onSuccess: () => toast(`${verb}成功`, undefined, 'success'),
  })
}
