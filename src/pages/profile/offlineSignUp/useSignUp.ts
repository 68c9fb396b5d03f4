import { shallowRef, watch } from 'vue'
import { scrollToFirstError } from '@/components/form/scrollToFirstError'
import { useAction } from '@/composables'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import type { ClassPurchase } from './useClassPurchase'
import type { SignUpForm } from './useSignUpForm'

/**
 * Returns the action of the form's main button. It exchanges the user's voucher, if they have one. Otherwise the user
 * accepts the membership agreement, confirms that they want to take part, and pays in the pay sheet.
 */
export function useSignUp(signUpForm: SignUpForm, { purchase, exchangeVoucher }: ClassPurchase) {
  const { signUpQuery, classRequest } = signUpForm
  const page = usePage()

  const isAgreementOpen = shallowRef(false)
  /** Whether the user has accepted the agreement. Once the pay sheet has closed, they have to accept it again. */
  let hasAgreed = false
  watch(
    () => purchase.sheetOffer,
    (offer) => {
      if (!offer) hasAgreed = false
    },
  )

  const signUp = useAction(async () => {
    if (!signUpForm.isComplete.value) return // The button looks disabled until all fields are filled in.
    if (!signUpForm.validate()) {
      await scrollToFirstError(page)
      return
    }
    const { usesVoucher, price } = classRequest.data.value!
    if (usesVoucher) {
      await exchangeVoucher(signUpForm.toRequestFields())
      return
    }
    if (!hasAgreed) {
      isAgreementOpen.value = true // `acceptAgreement` then runs this action again.
      return
    }
    const isConfirmed = await confirmParticipation()
    if (!isConfirmed) return
    const { paymentKind, strategyId } = signUpQuery
    await purchase.start({
      variant: 'plain',
      queryType: paymentKind.queryType,
      businessId: strategyId,
      priceInfo: { price },
    })
  })

  function acceptAgreement() {
    hasAgreed = true
    isAgreementOpen.value = false
    void signUp()
  }

  return { signUp, isAgreementOpen, acceptAgreement }
}

const confirmParticipation = () =>
  showModal({
    title: '温馨提示',
    texts: '训练营课程名额有限，请您确认是否参加本次学习，报名成功概不退换',
    cancelText: '我再想想',
    confirmText: '同意',
  })
