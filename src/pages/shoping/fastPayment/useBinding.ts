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
import { cardFields, getFieldError, type CardField } from './cardFields'

type CardDetails = Record<CardField['key'], string>
type CardConfirmation = CardDetails & { smsCode: string; thpInfo: string }

const MESSAGE_MS = 1000
/** The server sends only the last digits of a card's number. */
const VISIBLE_DIGITS = 4

/**
 * Adds a debit card: `sendCode` checks the form and lets the bank send an SMS code, and `bind` adds the card with that code.
 */
export function useBinding() {
  const page = usePage()
  const runLater = usePageTimeout()
  const texts = reactive(createEmptyDetails())
  /** The errors of the fields. */
  const errors = reactive(createEmptyDetails())
  const isAgreed = ref(false)
  /** The user is asked for the SMS code. */
  const isCodeDialogOpen = ref(false)
  const isComplete = computed(() => isAgreed.value && cardFields.every(({ key }) => texts[key]))
  let isBound = false
  /** The card that was sent to the bank last. The response may have been lost. */
  let lastSentCard: CardDetails | undefined
  /** Tells the bank to which SMS code a request belongs. */
  let codeReference = ''

  function validateField(field: CardField) {
    errors[field.key] = getFieldError(field, texts[field.key])
  }

  const getCard = (): CardDetails => ({
    ...texts,
    userName: normalizeName(texts.userName),
    cardNumber: texts.cardNumber.replaceAll(' ', ''),
  })

  const sendCode = useAction(async () => {
    if (isBound) return
    cardFields.forEach(validateField)
    const firstInvalidField = cardFields.find(({ key }) => errors[key])
    if (firstInvalidField) return toast(errors[firstInvalidField.key])
    void prefetch()
    const card = getCard()
    try {
      codeReference = await memberSaveCardSendSms(card)
    } catch (error) {
      // The bank rejects a card that was added before. That may have been the last attempt.
      const isRetry = lastSentCard?.cardNumber === card.cardNumber
      if (isRejection(error) && isRetry && (await hasCard(card))) return finish()
      throw error
    }
    isCodeDialogOpen.value = true
  })

  const { getRowsBefore, prefetch } = useRowPrefetch(loadCards)
  const submit = useSubmission({
    verb: '添加',
    isIdempotent: true, // The bank rejects a card that was added before.
    send: (confirmation: CardConfirmation, signal) => memberSaveCardConfirm(confirmation, { signal }),
    lostResponseCheck: createNewRowCheck<CardConfirmation, BankCard>({
      getRowsBefore,
      fetchRows: loadCards,
      getKey: ({ id }) => id,
      matches: isSameCard,
    }),
    onSuccess: finish,
    lockAfterSuccess: true,
  })

  function finish() {
    isBound = true
    toast('添加成功')
    const refreshCards = getPageBelow(page)?.exposed?.refreshBankCardList as (() => unknown) | undefined
    void refreshCards?.()
    runLater(MESSAGE_MS, goBackOrHome)
  }

  function bind(smsCode: string) {
    isCodeDialogOpen.value = false
    lastSentCard = getCard()
    return submit({ ...lastSentCard, smsCode, thpInfo: codeReference })
  }

  useLeaveGuard({
    getLossWarning: () => !isBound && Object.values(texts).some(Boolean) && '填写的银行卡信息不会保留',
  })

  return {
    texts,
    errors,
    isAgreed,
    isCodeDialogOpen,
    isComplete,
    validateField,
    sendCode,
    bind,
    busy: computed(() => sendCode.isRunning.value || submit.isRunning.value),
  }
}

const createEmptyDetails = () => Object.fromEntries(cardFields.map(({ key }) => [key, ''])) as CardDetails

const loadCards = async () => toList(await memberQueryCardList())

/** Resolves with false if the cards can't be loaded. */
async function hasCard(card: CardDetails): Promise<boolean> {
  const cards = await loadCards().catch(() => [])
  return cards.some((other) => isSameCard(other, card))
}

const isSameCard = (card: BankCard, { cardNumber }: CardDetails) =>
  card.cardNumber?.slice(-VISIBLE_DIGITS) === cardNumber.slice(-VISIBLE_DIGITS)
