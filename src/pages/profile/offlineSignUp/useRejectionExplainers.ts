import { ORDER_ERROR } from '@/apis/records/classSignUp'
import { usePageTimeout } from '@/composables'
import { IDENTITY_MISMATCH_MESSAGE } from '@/features/tickets/identity'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goHome } from '@/services/leavePage'
import type { SignUpForm } from './useSignUpForm'

/**
 * Returns functions that tell the user why the server has rejected an order, by `ORDER_ERROR`. The form stays open,
 * unless the class is closed.
 */
export function useRejectionExplainers({ classRequest, member, child }: SignUpForm) {
  const runLater = usePageTimeout()

  const explainers: Partial<Record<number, () => unknown>> = {
    [ORDER_ERROR.PRICE_CHANGED]() {
      toast('门票价格变动，请刷新重试')
      void classRequest.reload()
    },
    [ORDER_ERROR.CLOSED]() {
      toast('活动已关闭')
      runLater(MESSAGE_READING_MS, goHome)
    },
    [ORDER_ERROR.IDENTITY_MISMATCH]() {
      member.fields.identity.error = IDENTITY_MISMATCH_MESSAGE
    },
    [ORDER_ERROR.IDENTITY_USED]() {
      toast('该身份证号已被使用')
    },
    [ORDER_ERROR.CHILD_IDENTITY_MISMATCH]() {
      child.person.fields.identity.error = IDENTITY_MISMATCH_MESSAGE
    },
  }
  return explainers
}
