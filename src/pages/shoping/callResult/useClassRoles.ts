import { computed, ref, shallowRef } from 'vue'
import { queryContestedRoleList, submitCampaignFor } from '@/apis/honour'
import type { ClassRole } from '@/apis/records/practice'
import { useHandIn } from '@/habits'
import { dialog, toast } from '@/platform/feedback'

/** Whoever has paid for a practical class is asked, once, whether they want to stand for one of its offices. */
export function useClassRoles({ orderNo, orderId }: { orderNo: string; orderId?: number | string }) {
  const roles = shallowRef<ClassRole[]>([])
  const open = ref(false)
  const chosen = ref<number>()
  const role = computed(() => roles.value.find(({ id }) => id === chosen.value))
  let asked = false

  async function offer() {
    if (!orderNo || !orderId || asked) return
    const found = await queryContestedRoleList({ orderId, orderCode: orderNo }).catch(() => null)
    if (!found?.length || asked) return
    asked = true
    roles.value = found
    const { confirmed } = await dialog({
      title: '班委选拔',
      text: '你是否想要参加本期实战班的班委选拔？',
      confirmText: '是',
      cancelText: '否',
      showCancel: true,
    })
    open.value = confirmed
  }

  const apply = useHandIn({
    // No record says who has applied: after a lost answer the member decides.
    send: (roleId: number, signal) => submitCampaignFor({ orderId, roleId }, { signal }),
    done() {
      open.value = false
      chosen.value = undefined
      void dialog({
        title: '提交成功',
        text: '你的班委选拔申请已提交到后台，请等待工作人员审核，审核成功后即可成为本期实战班的班委。',
        confirmText: '知道了',
      })
    },
  })
  const submit = () => (role.value ? apply(role.value.id) : toast('请选择职位'))

  return { roles, open, chosen, role, offer, submit, submitting: apply.running }
}
