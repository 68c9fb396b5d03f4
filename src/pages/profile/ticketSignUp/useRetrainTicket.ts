import { computed, watch } from 'vue'
import { required } from '@/apis/http'
import { offlineTicketApplyInfo, offlineTicketCreateOrder, signUpForFree } from '@/apis/practice'
import { ORDER_REFUSAL, TICKET_TYPE } from '@/apis/records/tickets'
import { UNKEPT } from '@/components/form/person/unkept'
import { usePerson } from '@/components/form/person/usePerson'
import { cleanPhone } from '@/components/form/text'
import { hasFault, isFilledIn, LEGAL_PERSON, MISMATCH } from '@/features/tickets/identity'
import { notice } from '@/features/tickets/notice'
import { noteTicket, TICKET_RESULT } from '@/features/tickets/orderRecords'
import { useExchange } from '@/features/tickets/useExchange'
import { useAction, useLater, useLeaving, useRecord } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isConfirming, METHOD, usePurchase } from '@/services/purchase'
import { goHome, goOn } from '@/services/wayOut'

const EXCHANGE = '6'
const ACCEPTED = 1
const PHONE = { label: '手机号', max: 11, clean: cleanPhone, placeholder: '请输入手机号' }

/** The older sign-up: a retrain ticket paid by WeChat, or a presale ticket exchanged for a place. */
export function useRetrainTicket() {
  const { activityId, payType } = usePage().query
  const free = payType === EXCHANGE
  const later = useLater()

  const record = useRecord(async () => {
    const found = required(await offlineTicketApplyInfo({ activityId }))
    return { ...found, price: free ? 0 : required(found.ticketPrice) }
  })
  const person = usePerson({ phone: PHONE, ...LEGAL_PERSON })
  const { phone, name, identity } = person.fields
  watch(record.data, (found) => person.know({ phone: found?.telphone, name: found?.name, identity: found?.idNumber }))
  const complete = computed(() => Boolean(phone.value) && isFilledIn(person))
  useLeaving({ loses: () => person.typed() && UNKEPT })

  const product = { kind: 'retrainTicket', id: activityId, name: '复训门票' }
  const purchase = usePurchase('retrainTicket', {
    product: () => product,
    target: () => TICKET_RESULT,
    async order() {
      const { ticketPrice } = record.data.value!
      const fields = { activityId, ticketPrice, telphone: phone.value, name: name.value, idNumber: identity.value }
      const placed = await offlineTicketCreateOrder(fields)
      if (placed?.type === ORDER_REFUSAL.PRICE) {
        toast('门票价格变动，请刷新重试')
        void record.reload()
        return false
      }
      if (placed?.type === ORDER_REFUSAL.CLOSED) {
        toast('活动已关闭')
        later(1500, goOn)
        return false
      }
      if (placed?.type === ORDER_REFUSAL.OWN_IDENTITY) {
        identity.tip = MISMATCH
        return false
      }
      noteTicket(TICKET_TYPE.RETRAIN, activityId)
      return placed && { orderNo: placed.orderNo ?? '', orderId: placed.id }
    },
  })

  function expired() {
    toast('您的预售门票已过期')
    later(1500, goHome)
  }
  const exchange = useExchange({
    activityId,
    async send(_: void, signal) {
      const { state, id: orderId, orderType: ticketType } = required(await signUpForFree({ activityId }, { signal }))
      return state === ACCEPTED ? { orderId, ticketType } : expired
    },
    refused: () => later(1500, goHome),
  })

  const signUp = useAction(async () => {
    if (free) return exchange()
    if (!complete.value || hasFault(person)) return
    const { userScore, ticketScore, ticketNumber, price } = record.data.value!
    if (Number(userScore) < Number(ticketScore)) return notice('当前学分不足').then(goOn)
    if (ticketNumber === 0) return notice('复训门票已售罄').then(goOn)
    await purchase.pay({ method: METHOD.WECHAT, amount: String(price) })
  })

  const confirming = computed(() => isConfirming(product))
  const busy = computed(() => purchase.locked || exchange.running.value || confirming.value)
  return { record, person, signUp, confirming, ready: computed(() => (free || complete.value) && !busy.value) }
}
