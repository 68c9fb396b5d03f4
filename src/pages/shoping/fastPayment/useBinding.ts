import { computed, reactive, ref } from 'vue'
import { memberQueryCardList, memberSaveCardConfirm, memberSaveCardSendSms } from '@/apis/member'
import { isRefusal } from '@/apis/http'
import type { BankCard } from '@/apis/records/payment'
import { earlyRows, newAmong, useAction, useHandIn, useLater, useLeaving } from '@/habits'
import { pageBelow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { tidyName } from '@/utils/legalName'
import { listOf } from '@/utils/lists'
import { cardFields, faultIn, type CardField } from './cardFields'

const WORDS_MS = 1000
type Key = CardField['key']
/** The server shows no more of a card's number. */
const ENDING = 4
type Card = Record<Key, string>
type Confirmation = Card & { smsCode: string; thpInfo: string }
const each = <T>(value: T) => Object.fromEntries(cardFields.map(({ key }) => [key, value])) as Record<Key, T>

/** Binds a debit card: the form, then the code that the bank sends. */
export function useBinding() {
  const page = usePage()
  const later = useLater()
  const texts = reactive(each(''))
  const wrong = reactive(each(''))
  const agreed = ref(false)
  const asking = ref(false)
  const complete = computed(() => agreed.value && cardFields.every(({ key }) => texts[key]))
  let bound = false
  /** The card that went to the bank with its code, whatever became of it. */
  let tried: Card | undefined
  /** By this the bank knows which code it sent. */
  let reference = ''

  const left = (field: CardField) => {
    wrong[field.key] = faultIn(field, texts[field.key])
  }
  const card = (): Card => ({
    ...texts,
    userName: tidyName(texts.userName),
    cardNumber: texts.cardNumber.replaceAll(' ', ''),
  })

  const sendCode = useAction(async () => {
    if (bound) return
    cardFields.forEach(left)
    const first = cardFields.find(({ key }) => wrong[key])
    if (first) return toast(wrong[first.key])
    void look()
    try {
      reference = await memberSaveCardSendSms(card())
    } catch (error) {
      // The bank sends no code for a card that it has bound already.
      if (isRefusal(error) && tried?.cardNumber === card().cardNumber && (await isBound(tried))) return finish()
      throw error
    }
    asking.value = true
  })

  const cardRows = async () => listOf(await memberQueryCardList())
  const isThis = (row: BankCard, { cardNumber }: Card) => row.cardNumber?.slice(-ENDING) === cardNumber.slice(-ENDING)
  const isBound = async (one: Card) => (await cardRows().catch(() => [])).some((row) => isThis(row, one))
  const { shown, look } = earlyRows(cardRows)
  const send = useHandIn({
    verb: '添加',
    single: true, // the bank binds a card once
    send: (what: Confirmation, signal) => memberSaveCardConfirm(what, { signal }),
    ...newAmong<Confirmation, BankCard>({ shown, fetch: cardRows, key: ({ id }) => id, is: isThis }),
    done: finish,
    untilGone: true,
  })
  function finish() {
    bound = true
    toast('添加成功')
    const reload = pageBelow(page)?.offers?.refreshBankCardList as (() => unknown) | undefined
    void reload?.()
    later(WORDS_MS, goOn)
  }
  function bind(smsCode: string) {
    asking.value = false
    const mine = card()
    tried = mine
    return send({ ...mine, smsCode, thpInfo: reference })
  }
  useLeaving({ loses: () => !bound && Object.values(texts).some(Boolean) && '填写的银行卡信息不会保留' })

  return {
    texts,
    wrong,
    agreed,
    asking,
    complete,
    left,
    sendCode,
    bind,
    busy: computed(() => sendCode.running.value || send.running.value),
  }
}
