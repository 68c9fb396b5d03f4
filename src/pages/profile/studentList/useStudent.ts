import { computed, shallowRef, watch } from 'vue'
import { isRejection, requireData } from '@/apis/http'
import { adjournmentApplication, helpOtherSignUp, signUpActivityList, studentDetail } from '@/apis/practice'
import { STUDENT_TICKET_STATUS, TICKET_ERROR } from '@/apis/records/tickets'
import { useAction, usePageTimeout, useRequest, useSubmission } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { deletedStudentOrderId } from '@/services/handovers'
import { goBackOrHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'

const MESSAGE_MS = 1500

/** The order of a student, with tickets that staff can use to sign the student up for a class, or postpone. */
export function useStudent() {
  const { orderId = '' } = usePage().query
  const runLater = usePageTimeout()

  const studentRequest = useRequest(() => studentDetail({ orderId }))
  watch(studentRequest.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_MS, goBackOrHome)
  })
  const activitiesRequest = useRequest(() => signUpActivityList({ orderId }))
  const activities = computed(() => activitiesRequest.data.value?.activityList ?? [])

  /** A ticket has been changed, and the page doesn't show it yet. So the tickets can't be tapped. */
  const isOutdated = shallowRef(false)
  async function reload() {
    await Promise.all([studentRequest.reload(), activitiesRequest.reload()])
    isOutdated.value = false
  }
  onReturn(reload)

  let isStudentDeleted = false

  /** Creates a function that changes one ticket. Before the change the ticket has the status `oldStatus`, and never again. */
  const useTicketChange = <T extends { ticketId: number }>(
    verb: string,
    oldStatus: number,
    sendChange: (change: T, signal: AbortSignal) => Promise<unknown>,
  ) =>
    useSubmission({
      verb,
      isUnique: true,
      lockKey: ({ ticketId }: T) => ticketId,
      async send(change: T, signal) {
        isOutdated.value = true
        try {
          return await sendChange(change, signal)
        } finally {
          runLater(MESSAGE_MS, () => (isStudentDeleted ? goBackOrHome() : reload()))
        }
      },
      receiptCheck: {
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

  const sendSignUp = useTicketChange(
    '报名',
    STUDENT_TICKET_STATUS.UNUSED,
    (change: { ticketId: number; activityId: number; typeId?: number }, signal) => helpOtherSignUp(change, { signal }),
  )
  const sendPostponement = useTicketChange('延期', STUDENT_TICKET_STATUS.SIGNED_UP, (change, signal) =>
    adjournmentApplication(change, { signal }),
  )

  return {
    studentRequest,
    isOutdated,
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
