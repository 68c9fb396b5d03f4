import { computed, reactive, ref } from 'vue'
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
import { normalizeName } from '@/utils/legalName'
import { toList } from '@/utils/lists'
import { CARD_FIELDS, getFieldError, type CardField } from './cardFields'

type CardDetails = Record<CardField['key'], string>
type CardConfirmation = CardDetails & { smsCode: string; thpInfo: string }

/** How long the user can read the message before the page closes. */
const CLOSE_DELAY_MS = 1000
/** The server sends only the last digits of a card's number. */
const VISIBLE_DIGITS = 4

/**
 * The form for a new debit card: `sendCode` checks the form and asks the bank to send an SMS code, and `addCard` adds
 * the card with that code.
 */
export function useAddCard() {
  const page = usePage()
  const runLater = usePageTimeout()
  const texts = reactive(createEmptyDetails())
  /** The errors of the fields. */
  const errors = reactive(createEmptyDetails())
  const isAgreed = ref(false)
  /** The user is asked for the SMS code. */
  const isCodeDialogOpen = ref(false)
  const isComplete = computed(() => isAgreed.value && CARD_FIELDS.every(({ key }) => texts[key]))
  let isAdded = false
  /** The card for which the bank has sent the latest SMS code, and the bank's reference for that code. */
  let latestCode: { card: CardDetails; thpInfo: string } | undefined
  /** The card that `addCard` has sent last. The server may have added it, even if the response was lost. */
  let lastSubmittedCard: CardDetails | undefined

  function validateField(field: CardField) {
    errors[field.key] = getFieldError(field, texts[field.key])
  }

  const getCard = (): CardDetails => ({
    ...texts,
    userName: normalizeName(texts.userName),
    cardNumber: texts.cardNumber.replaceAll(' ', ''),
  })

  const { getRowsBefore: getCardsBefore, prefetch: prefetchCards } = useRowPrefetch(loadCards)

  const sendCode = useAction(async () => {
    if (isAdded) return
    CARD_FIELDS.forEach(validateField)
    const firstInvalidField = CARD_FIELDS.find(({ key }) => errors[key])
    if (firstInvalidField) {
      toast(errors[firstInvalidField.key])
      return
    }
    void prefetchCards() // If the response to `addCard` gets lost, the new card is found by comparing the lists.
    const card = getCard()
    try {
      latestCode = { card, thpInfo: await memberSaveCardSendSms(card) }
    } catch (error) {
      // The bank sends no code for a card that was added before. This may be such a card, if the response to an earlier
      // `addCard` was lost.
      const wasSubmitted = lastSubmittedCard?.cardNumber === card.cardNumber
      if (isRejection(error) && wasSubmitted && (await hasCard(card))) return finish()
      throw error
    }
    isCodeDialogOpen.value = true
  })

  const submit = useSubmission({
    verb: '添加',
    isIdempotent: true, // The bank rejects a card that was added before.
    send: (confirmation: CardConfirmation, signal) => memberSaveCardConfirm(confirmation, { signal }),
    lostResponseCheck: createNewRowCheck<CardConfirmation, BankCard>({
      getRowsBefore: getCardsBefore,
      fetchRows: loadCards,
      getKey: ({ id }) => id,
      matches: isSameCard,
    }),
    onSuccess: finish,
    lockAfterSuccess: true,
  })

  function addCard(smsCode: string) {
    isCodeDialogOpen.value = false
    const { card, thpInfo } = latestCode! // The dialog for the code opens only after `sendCode`.
    lastSubmittedCard = card
    return submit({ ...card, smsCode, thpInfo })
  }

  function finish() {
    isAdded = true
    toast('添加成功')
    refreshCardListBelow()
    runLater(CLOSE_DELAY_MS, goBackOrHome)
  }

  /** The page below is usually the list of cards (`paymentList.vue`), which exposes this function. */
  function refreshCardListBelow() {
    const refreshCards = getPageBelow(page)?.exposed?.refreshBankCardList as (() => unknown) | undefined
    void refreshCards?.()
  }

  useLeaveGuard({
    getLossWarning() {
      const hasUnsavedInput = !isAdded && Object.values(texts).some(Boolean)
      return hasUnsavedInput && '填写的银行卡信息不会保留'
    },
  })

  return {
    texts,
    errors,
    isAgreed,
    isCodeDialogOpen,
    isComplete,
    validateField,
    sendCode,
    addCard,
    isBusy: computed(() => sendCode.isRunning.value || submit.isRunning.value),
  }
}

const createEmptyDetails = () => Object.fromEntries(CARD_FIELDS.map(({ key }) => [key, ''])) as CardDetails

const loadCards = async () => toList(await memberQueryCardList())

/** Resolves with false if the cards can't be loaded. */
async function hasCard(card: CardDetails): Promise<boolean> {
  const cards = await loadCards().catch(() => [])
  return cards.some((other) => isSameCard(other, card))
}

const isSameCard = (card: BankCard, { cardNumber }: CardDetails) =>
  card.cardNumber?.slice(-VISIBLE_DIGITS) === cardNumber.slice(-VISIBLE_DIGITS)
