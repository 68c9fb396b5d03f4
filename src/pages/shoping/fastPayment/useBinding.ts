import { computed, reactive, ref } from 'vue'
import { memberSaveCardConfirm, memberSaveCardSendSms } from '@/apis/member'
import { useAction, useLater } from '@/habits'
import { pageBelow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { cardFields, fits, type CardField } from './cardFields'

const WORDS_MS = 1000
type Key = CardField['key']
const each = <T>(value: T) => Object.fromEntries(cardFields.map(({ key }) => [key, value])) as Record<Key, T>

/** Binds a debit card: the form, then the code that the bank sends. */
export function useBinding() {
  const page = usePage()
  const later = useLater()
  const texts = reactive(each(''))
  const wrong = reactive(each(false))
  const agreed = ref(false)
  const asking = ref(false)
  const complete = computed(() => agreed.value && cardFields.every(({ key }) => texts[key]))
  /** By this the bank knows which code it sent. */
  let reference = ''

  const left = (field: CardField) => {
    wrong[field.key] = !fits(field, texts[field.key])
  }
  const card = () => ({ ...texts, cardNumber: texts.cardNumber.replaceAll(' ', '') })

  const sendCode = useAction(async () => {
    cardFields.forEach(left)
    const first = cardFields.find(({ key }) => wrong[key])
    if (first) return toast(first.tip)
    reference = await memberSaveCardSendSms(card())
    asking.value = true
  })

  const bind = useAction(
    async (smsCode: string) => {
      asking.value = false
      await memberSaveCardConfirm({ ...card(), smsCode, thpInfo: reference })
      toast('添加成功')
      const reload = pageBelow(page)?.offers?.refreshBankCardList as (() => unknown) | undefined
      void reload?.()
      later(WORDS_MS, goOn)
    },
    { untilGone: true },
  )

  return {
    texts,
    wrong,
    agreed,
    asking,
    complete,
    left,
    sendCode,
    bind,
    busy: computed(() => sendCode.running.value || bind.running.value),
  }
}
