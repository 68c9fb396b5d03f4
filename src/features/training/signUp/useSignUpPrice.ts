import { computed, type Ref } from 'vue'
import { PARTICIPANTS, TRAIN_TYPE, type TrainingExamItem } from '@/apis/records/training'
import { getAmountToPay, getOriginalPrices, type SignUpForm } from '../prices'
import type { Participants } from './useParticipants'
import { useQuote } from './useQuote'

export type SignUpPrice = ReturnType<typeof useSignUpPrice>

interface SignUpPriceOptions {
  ticketId: number
  promoterId: number
  form: Readonly<Ref<SignUpForm>>
  participants: Participants
  allowsForeignPhones: boolean
  selectedExams: Readonly<Ref<TrainingExamItem[]>>
  /** For an upgrade: what the user has paid for the old ticket. Otherwise 0. */
  paidCents: number
}

/** What the tickets in a sign-up form cost. */
export function useSignUpPrice(options: SignUpPriceOptions) {
  const { ticketId, promoterId, form, participants, allowsForeignPhones, selectedExams, paidCents } = options

  /** Whether the server has to calculate the price, because it depends on who takes part. */
  const needsQuote = computed(() => form.value.type === TRAIN_TYPE.AI || Boolean(form.value.individualQuoteRequired))
  const quote = useQuote({
    ticketId,
    promoterId,
    allowsForeignPhones,
    isNeeded: () => needsQuote.value,
    getParticipants: () => participants.whoTakesPart.value,
    getCompanionPhone: () => participants.companion.fields.phone.value,
  })

  const purchaseTerms = computed(() => ({
    personCount: participants.whoTakesPart.value === PARTICIPANTS.BUYER_AND_COMPANION ? 2 : 1,
    paidCents,
  }))
  /** In cents. Undefined while the server hasn't calculated it. The chosen exams don't change it. */
  const amountToPay = computed(() =>
    needsQuote.value ? quote.cents.value : getAmountToPay(form.value, purchaseTerms.value),
  )
  /** The usual prices, which are shown crossed out, in cents. */
  const originalPrices = computed(() => {
    const prices = getOriginalPrices(form.value, selectedExams.value, purchaseTerms.value)
    if (!needsQuote.value) return prices
    // The server may have calculated more than the usual price. Crossed out, that would look like a discount.
    const cents = amountToPay.value
    return cents === undefined ? [] : prices.filter((originalCents) => originalCents > cents)
  })

  return { needsQuote, quote, amountToPay, originalPrices }
}
