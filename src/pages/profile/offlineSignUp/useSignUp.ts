import { shallowRef, watch } from 'vue'
import { scrollToFirstError } from '@/components/form/scrollToFirstError'
import { useAction } from '@/composables'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import type { ClassPurchase } from './useClassPurchase'
import type { SignUpForm } from './useSignUpForm'

/**
 * What the main button of the sign-up form does. A voucher is exchanged at once. Before the user pays, they have to accept the
 * membership agreement, and to confirm that they want to take part.
 */
export function useSignUp(signUpForm: SignUpForm, { purchase, exchangeVoucher }: ClassPurchase) {
  const { signUpQuery, request } = signUpForm
  const page = usePage()

  const isAgreementOpen = shallowRef(false)
  let hasAgreed = false
  // The agreement is only valid until the pay sheet closes. For another attempt, the user has to accept it again.
  watch(
    () => purchase.sheetOffer,
    (offer) => {
      if (!offer) hasAgreed = false
    },
  )

  const signUp = useAction(async () => {
    if (!signUpForm.isComplete.value) return
    if (signUpForm.hasErrors()) {
      await scrollToFirstError(page)
      return
    }
    const { isFree, price } = request.data.value!
    if (isFree) {
      await exchangeVoucher(signUpForm.toRequestFields())
      return
    }
    if (!hasAgreed) {
      isAgreementOpen.value = true
      return
    }
    if (!(await confirmParticipation())) return
    const { queryType, strategyId } = signUpQuery
    await purchase.start({ variant: 'plain', queryType, businessId: strategyId, priceInfo: { price } })
  })

  const confirmParticipation = () =>
    showModal({
      title: '温馨提示',
      texts: '训练营课程名额有限，请您确认是否参加本次学习，报名成功概不退换',
      cancelText: '我再想想',
      confirmText: '同意',
    })

  function acceptAgreement() {
    hasAgreed = true
    isAgreementOpen.value = false
    void signUp()
  }

  return { signUp, isAgreementOpen, acceptAgreement }
}
