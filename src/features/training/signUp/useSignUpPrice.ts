import { computed, type Ref } from 'vue'
import { PARTICIPANTS, TRAIN_TYPE, type TrainingExamItem } from '@/apis/records/training'
import { getAmountToPay, getOriginalPrices, type SignUpForm } from '../prices'
import type { Participants } from './useParticipants'
import { useQuote } from './useQuote'

export type SignUpPrice = ReturnType<typeof useSignUpPrice>

interface SignUpPriceOptions {
  trainingTicketId: number
  recommendId: number
  form: Readonly<Ref<SignUpForm>>
  participants: Participants
  allowsForeignPhones: boolean
  selectedExams: Readonly<Ref<TrainingExamItem[]>>
  /** For an upgrade: what the user has paid for the old ticket. Otherwise 0. */
  paidCents: number
}

/** What the tickets in a sign-up form cost. */
export function useSignUpPrice(options: SignUpPriceOptions) {
  const { form, participants, selectedExams, paidCents } = options

  /** The price depends on who takes part, so the server has to calculate it. */
  const needsQuote = computed(() => form.value.type === TRAIN_TYPE.AI || Boolean(form.value.individualQuoteRequired))
  const quote = useQuote({
    trainingTicketId: options.trainingTicketId,
    recommendId: options.recommendId,
    allowsForeignPhones: options.allowsForeignPhones,
    isNeeded: () => needsQuote.value,
    getParticipants: () => participants.selection.value,
    getCompanionPhone: () => participants.companion.fields.phone.value,
  })

  const quantity = computed(() => ({
    personCount: participants.selection.value === PARTICIPANTS.BUYER_AND_COMPANION ? 2 : 1,
    paidCents,
  }))
  /** In cents. Undefined while the server hasn't calculated it. */
  const amountToPay = computed(() =>
    needsQuote.value ? quote.cents.value : getAmountToPay(form.value, quantity.value),
  )
  /** Higher prices that are shown crossed out, in cents. */
  const originalPrices = computed(() => {
    const prices = getOriginalPrices(form.value, selectedExams.value, quantity.value)
    if (!needsQuote.value) return prices
    // A calculated price may be higher than the usual one. Crossed out beside it, the usual price would look like a discount.
    return prices.filter((cents) => cents > (amountToPay.value ?? 0))
  })

  return { needsQuote, quote, amountToPay, originalPrices }
}
