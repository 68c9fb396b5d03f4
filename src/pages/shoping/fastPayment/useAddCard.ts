import { computed, ref } from 'vue'
import { isRejection } from '@/apis/http'
import { memberQueryCardList, memberSaveCardConfirm, memberSaveCardSendSms } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import {
  useRowPrefetch,
  createNewRowCheck,
  useAction,
  useSubmission,
  usePageTimeout,
  useLeaveGuard,
} from '@/composables'
import { getPageBelow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { toList } from '@/utils/lists'
import { useCardForm, type CardDetails } from './useCardForm'

type CardConfirmation = CardDetails & { smsCode: string; thpInfo: string }

/** How long the user can read the message before the page closes. */
const CLOSE_DELAY_MS = 1000

/** The server sends only the last digits of a card's number. */
const VISIBLE_DIGITS = 4

/**
 * Adds a debit card in two steps: `sendCode` checks the form and asks the bank to send an SMS code, and `addCard` adds
 * the card with that code.
 */
export function useAddCard() {
  const page = usePage()
  const runLater = usePageTimeout()
  const form = useCardForm()
  /** Whether the dialog that asks for the SMS code is open. */
  const isCodeDialogOpen = ref(false)
  let isAdded = false
  /** The card for which the bank has sent the latest SMS code, and the bank's reference for that code. */
  let latestCode: { card: CardDetails; thpInfo: string } | undefined
  /** The card that `addCard` has sent last. The server may have added it, even if the response was lost. */
  let lastSubmittedCard: CardDetails | undefined

  const { getRowsBefore: getCardsBeforeSubmission, prefetch: prefetchCards } = useRowPrefetch(loadCards)

  const sendCode = useAction(async () => {
    if (isAdded) return
    const error = form.validateAllFields()
    if (error) {
      toast(error)
      return
    }
    void prefetchCards() // If the response to `addCard` gets lost, the new card is found by comparing the lists.
    const card = form.getCard()
    try {
      latestCode = { card, thpInfo: await memberSaveCardSendSms(card) }
    } catch (sendError) {
      if (isRejection(sendError) && (await wasAddedBefore(card))) return onCardAdded()
      throw sendError
    }
    isCodeDialogOpen.value = true
  })

  /**
   * Whether the card was added by an earlier submission whose response was lost. The bank then refuses to send another
   * code.
   */
  async function wasAddedBefore(card: CardDetails): Promise<boolean> {
    const wasSubmitted = lastSubmittedCard?.cardNumber === card.cardNumber
    return wasSubmitted && hasCard(card)
  }

  const submitCard = useSubmission({
    verb: '添加',
    isSafeToResend: true, // The bank rejects a card that was added before.
    send: (confirmation: CardConfirmation, signal) => memberSaveCardConfirm(confirmation, { signal }),
    lostResponseCheck: createNewRowCheck<CardConfirmation, BankCard>({
      getRowsBefore: getCardsBeforeSubmission,
      fetchRows: loadCards,
      getKey: ({ id }) => id,
      matches: isSameCard,
    }),
    onSuccess: onCardAdded,
    lockAfterSuccess: true,
  })

  function addCard(smsCode: string) {
    isCodeDialogOpen.value = false
    const { card, thpInfo } = latestCode! // The dialog for the code opens only after `sendCode`.
    lastSubmittedCard = card
    return submitCard({ ...card, smsCode, thpInfo })
  }

  function onCardAdded() {
    isAdded = true
    toast('添加成功')
    refreshCardListBelow()
    runLater(CLOSE_DELAY_MS, goBackOrHome)
  }

  /**
   * Reloads the list of cards if it is on the page below. That page (`paymentList.vue`) exposes a function for this.
   */
  function refreshCardListBelow() {
    const refreshCards = getPageBelow(page)?.exposed?.refreshBankCardList
    if (typeof refreshCards === 'function') refreshCards()
  }

  useLeaveGuard({
    getLossWarning: () => (isAdded || form.isEmpty() ? undefined : '填写的银行卡信息不会保留'),
  })

  return {
    form,
    isCodeDialogOpen,
    sendCode,
    addCard,
    isBusy: computed(() => sendCode.isLocked.value || submitCard.isLocked.value),
  }
}

const loadCards = async () => toList(await memberQueryCardList())

/** Whether the user has the card. Resolves with false if the cards can't be loaded. */
async function hasCard(card: CardDetails): Promise<boolean> {
  const cards = await loadCards().catch(() => [])
  return cards.some((other) => isSameCard(other, card))
}

const isSameCard = (card: BankCard, { cardNumber }: CardDetails) =>
  card.cardNumber?.slice(-VISIBLE_DIGITS) === cardNumber.slice(-VISIBLE_DIGITS)
