import { computed, ref, shallowRef } from 'vue'
import { queryContestedRoleList, applyForClassRole } from '@/apis/practice'
import type { ClassRole } from '@/apis/records/practice'
import { useRunWhenOnTop, useSubmission } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'

/** Lets users who have paid for a practical class apply for a role in it, such as class leader. */
export function useClassRoles({ orderNo, orderId }: { orderNo: string; orderId?: number | string }) {
  const roles = shallowRef<ClassRole[]>([])
  const isFormOpen = ref(false)
  const selectedRoleId = ref<number>()
  const selectedRole = computed(() => roles.value.find(({ id }) => id === selectedRoleId.value))
  let wasUserAsked = false
  const runWhenOnTop = useRunWhenOnTop()

  /** Asks whether the user wants to apply. Does nothing if there are no roles, or if the user was asked before. */
  async function askToApply() {
    if (!orderNo || !orderId || wasUserAsked) return
    // If the roles can't be loaded, the user isn't asked. The result of the payment matters more than an error here.
    const offeredRoles = await queryContestedRoleList({ orderId, orderCode: orderNo }).catch(() => null)
    if (!offeredRoles?.length) return
    if (wasUserAsked) return // Another call of this function has asked while this one was loading the roles.
    wasUserAsked = true
    roles.value = offeredRoles
    runWhenOnTop(showQuestion)
  }

  async function showQuestion() {
    const { confirmed } = await showDialog({
      title: '班委选拔',
      text: '你是否想要参加本期实战班的班委选拔？',
      confirmText: '是',
      cancelText: '否',
      showCancel: true,
    })
    isFormOpen.value = confirmed
  }

  // There is no `lostResponseCheck`, because no record shows who has applied. So after a lost response,
  // `useSubmission` asks the user whether to send the application again.
  const sendApplication = useSubmission({
    send: (roleId: number, signal) => applyForClassRole({ orderId, roleId }, { signal }),
    onSuccess() {
      isFormOpen.value = false
      selectedRoleId.value = undefined
      void showDialog({
        title: '提交成功',
        text: '你的班委选拔申请已提交到后台，请等待工作人员审核，审核成功后即可成为本期实战班的班委。',
        confirmText: '知道了',
      })
    },
  })
  function applyForRole() {
    if (selectedRole.value) void sendApplication(selectedRole.value.id)
    else toast('请选择职位')
  }

  return {
    roles,
    isFormOpen,
    selectedRoleId,
    selectedRole,
    askToApply,
    applyForRole,
    isSubmitting: sendApplication.isLocked,
  }
}
