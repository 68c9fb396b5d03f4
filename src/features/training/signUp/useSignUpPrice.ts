import { computed, type Ref } from 'vue'
import { TRAIN_TYPE } from '@/apis/records/training'
import { PARTICIPANT_MODE, type SignUpOption } from '@/apis/records/trainingOrders'
import { getCentsToPay, getOriginalPrices, type SignUpTicketInfo } from '../prices'
import type { Participants } from './useParticipants'
import { useQuote } from './useQuote'

export type SignUpPrice = ReturnType<typeof useSignUpPrice>

interface SignUpPriceOptions {
  ticketId: number
  promoterId: number
  ticketInfo: Readonly<Ref<SignUpTicketInfo>>
  participants: Participants
  allowsForeignPhones: boolean
  selectedExams: Readonly<Ref<SignUpOption[]>>
  /** For an upgrade, what the user has paid for the old ticket, and for any other purchase 0. */
  paidCents: number
}

/** What the tickets in a sign-up form cost. */
export function useSignUpPrice(options: SignUpPriceOptions) {
  const { ticketId, promoterId, ticketInfo, participants, allowsForeignPhones, selectedExams, paidCents } = options

  /** Whether the server has to calculate the price, because it depends on who takes part. */
  const needsQuote = computed(() => {
    const { type, individualQuoteRequired } = ticketInfo.value
    return type === TRAIN_TYPE.AI || Boolean(individualQuoteRequired)
  })
  const quote = useQuote({
    ticketId,
    promoterId,
    allowsForeignPhones,
    isNeeded: () => needsQuote.value,
    getParticipantMode: () => participants.participantMode.value,
    getCompanionPhone: () => participants.companion.fields.phone.value,
  })

  const priceFactors = computed(() => ({
    personCount: participants.participantMode.value === PARTICIPANT_MODE.BUYER_AND_COMPANION ? 2 : 1,
    paidCents,
  }))
  /** What the user has to pay. Undefined until the server has calculated the quote. */
  const centsToPay = computed(() =>
    needsQuote.value ? quote.cents.value : getCentsToPay(ticketInfo.value, priceFactors.value),
  )
  /** The usual prices of the ticket and of the chosen exams, in cents. They are shown crossed out. */
  const originalPrices = computed(() => {
    const prices = getOriginalPrices(ticketInfo.value, selectedExams.value, priceFactors.value)
    if (!needsQuote.value) return prices
    // The server may have calculated more than the usual price. Crossed out, that would look like a discount.
    const quotedCents = centsToPay.value
    return quotedCents === undefined ? [] : prices.filter((originalCents) => originalCents > quotedCents)
  })

  return { needsQuote, quote, centsToPay, originalPrices }
}
