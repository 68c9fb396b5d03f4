import { computed, watch } from 'vue'
import { required } from '@/apis/http'
import { offlineTicketApplyInfo, offlineTicketCreateOrder, signUpForFree } from '@/apis/practice'
import { ORDER_REFUSAL, TICKET_TYPE } from '@/apis/records/tickets'
import { usePerson } from '@/components/form/person/usePerson'
import { digitsOnly } from '@/components/form/text'
import { isFilledIn, LEGAL_PERSON, MISMATCH } from '@/features/tickets/identity'
import { notice } from '@/features/tickets/notice'
import { noteTicket, TICKET_RESULT } from '@/features/tickets/orderRecords'
import { useLeaving } from '@/features/tickets/useLeaving'
import { useAction, useCover, useRecord } from '@/habits'
import { replace, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { METHOD, usePurchase } from '@/services/purchase'
import { goHome, goOn } from '@/services/wayOut'

const EXCHANGE = '6'
const ACCEPTED = 1
const PHONE = { label: '手机号', max: 11, clean: digitsOnly, placeholder: '请输入手机号' }

/** The older sign-up: a retrain ticket paid by WeChat, or a presale ticket exchanged for a place. */
export function useRetrainTicket() {
  const { activityId, payType } = usePage().query
  const free = payType === EXCHANGE
  const cover = useCover()
  const { leaving, leave, ifRefused } = useLeaving()

  const record = useRecord(async () => {
    const found = required(await offlineTicketApplyInfo({ activityId }))
    return { ...found, price: free ? 0 : required(found.ticketPrice) }
  })
  const person = usePerson({ phone: PHONE, ...LEGAL_PERSON })
  const { phone, name, identity } = person.fields
  watch(record.data, (found) => person.know({ phone: found?.telphone, name: found?.name, identity: found?.idNumber }))
  const complete = computed(() => Boolean(phone.value) && isFilledIn(person))

  const purchase = usePurchase('retrainTicket', {
    product: () => ({ kind: 'retrainTicket', id: activityId, name: '复训门票' }),
    target: () => TICKET_RESULT,
    async order() {
      const { ticketPrice } = record.data.value!
      const fields = { activityId, ticketPrice, telphone: phone.value, name: name.value, idNumber: identity.value }
      const placed = await offlineTicketCreateOrder(fields)
      if (placed?.type === ORDER_REFUSAL.PRICE) return leave('门票价格变动，请刷新重试')
      if (placed?.type === ORDER_REFUSAL.CLOSED) return leave('活动已关闭')
      if (placed?.type === ORDER_REFUSAL.OWN_IDENTITY) {
        identity.tip = MISMATCH
        return false
      }
      noteTicket(TICKET_TYPE.RETRAIN, activityId)
      return placed && { orderNo: placed.orderNo ?? '', orderId: placed.id }
    },
  })

  let tries = 0
  async function exchange() {
    // The try before went unanswered, and may itself have used the presale ticket up.
    const refusal = tries++ ? '暂时无法确认报名结果，请到门票管理查看' : '您的预售门票已过期'
    const uncover = cover('正在加载')
    const { state, id, orderType } = required(
      await signUpForFree({ activityId }).catch(ifRefused(goHome)).finally(uncover),
    )
    if (state !== ACCEPTED) return leave(refusal, goHome)
    storage.remove('payOrderNo')
    storage.set('payOrderId', id)
    noteTicket(orderType, activityId)
    leave('报名成功', () => replace(TICKET_RESULT))
  }

  const signUp = useAction(async () => {
    if (leaving.value) return
    if (free) return exchange()
    if (!complete.value || identity.tip) return
    const { userScore, ticketScore, ticketNumber, price } = record.data.value!
    if (Number(userScore) < Number(ticketScore)) return notice('当前学分不足').then(goOn)
    if (ticketNumber === 0) return notice('复训门票已售罄').then(goOn)
    await purchase.pay({ method: METHOD.WECHAT, amount: String(price) })
  })

  return { record, person, signUp, ready: computed(() => (free || complete.value) && !purchase.locked) }
}
