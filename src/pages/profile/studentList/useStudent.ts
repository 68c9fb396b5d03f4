import { computed, shallowRef, watch } from 'vue'
import { isRefusal, RequestError } from '@/apis/http'
import { adjournmentApplication, helpOtherSignUp, signUpActivityList, studentDetail } from '@/apis/practice'
import { TICKET_CODE } from '@/apis/records/tickets'
import { GONE_ORDER } from '@/features/tickets/students'
import { useAction, useLater, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { goOn } from '@/services/wayOut'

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

  const change = useAction(async (send: () => Promise<unknown>, done: string) => {
    let next: () => unknown = reload
    stale.value = true
    try {
      await send()
      toast(done, undefined, 'success')
    } catch (error) {
      if (error instanceof RequestError && error.code === TICKET_CODE.STUDENT_GONE) {
        storage.set(GONE_ORDER, Number(orderId))
        next = goOn
      }
      throw error
    } finally {
      later(1500, next)
    }
  })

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
    signUp(ticketId: number, activityId?: number) {
      const typeId = activities.value.find((one) => one.activityId === activityId)?.typeId
      return change(() => helpOtherSignUp({ ticketId, activityId, typeId }), '报名成功')
    },
    postpone: useAction(async (ticketId: number) => {
      const texts = '请先和学员沟通，确认其由于个人原因无法参加本次活动。'
      if (await showModal({ title: '温馨提示', texts, confirmText: '延期' }))
        await change(() => adjournmentApplication({ ticketId }), '延期成功')
    }),
  }
}
