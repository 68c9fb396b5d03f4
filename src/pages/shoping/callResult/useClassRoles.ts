import { computed, ref, shallowRef } from 'vue'
import { queryContestedRoleList, submitCampaignFor } from '@/apis/honour'
import type { ClassRole } from '@/apis/records/practice'
import { useSubmission } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'

/** Asks users who have paid for a practical class whether they want to apply for a role in it, such as class leader. */
export function useClassRoles({ orderNo, orderId }: { orderNo: string; orderId?: number | string }) {
  const roles = shallowRef<ClassRole[]>([])
  const isDialogOpen = ref(false)
  /** Id of the role that the user has chosen. */
  const chosenId = ref<number>()
  const role = computed(() => roles.value.find(({ id }) => id === chosenId.value))
  let wasAsked = false

  /** Does nothing if there are no roles, or if the user was asked before. */
  async function offer() {
    if (!orderNo || !orderId || wasAsked) return
    const offeredRoles = await queryContestedRoleList({ orderId, orderCode: orderNo }).catch(() => null)
    if (!offeredRoles?.length || wasAsked) return
    wasAsked = true
    roles.value = offeredRoles
    const { confirmed } = await showDialog({
      title: '班委选拔',
      text: '你是否想要参加本期实战班的班委选拔？',
      confirmText: '是',
      cancelText: '否',
      showCancel: true,
    })
    isDialogOpen.value = confirmed
  }

  // There is no `receiptCheck`, because no record tells who has applied. After a lost response the user is asked.
  const apply = useSubmission({
    send: (roleId: number, signal) => submitCampaignFor({ orderId, roleId }, { signal }),
    onSuccess() {
      isDialogOpen.value = false
      chosenId.value = undefined
      void showDialog({
        title: '提交成功',
        text: '你的班委选拔申请已提交到后台，请等待工作人员审核，审核成功后即可成为本期实战班的班委。',
        confirmText: '知道了',
      })
    },
  })
  const submit = () => (role.value ? apply(role.value.id) : toast('请选择职位'))

  return { roles, isDialogOpen, chosenId, role, offer, submit, submitting: apply.isRunning }
}
