import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { offlineTicketApplyInfo, offlineTicketCreateOrder, signUpForFree } from '@/apis/practice'
import { ORDER_ERROR, TICKET_TYPE } from '@/apis/records/tickets'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { cleanPhone } from '@/components/form/text'
import { useAction, useLeaveGuard, usePageTimeout, useRequest } from '@/composables'
import { hasPersonError, isPersonComplete, LEGAL_PERSON_FIELDS, IDENTITY_MISMATCH } from '@/features/tickets/identity'
import { showNotice } from '@/features/tickets/notice'
import { storeTicketForResult, CLASS_RESULT_ROUTE } from '@/features/tickets/resultPage'
import { useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome, goHome } from '@/services/leavePage'
import { isAwaitingConfirmation, METHOD, usePurchase } from '@/services/purchase'

/** The `payType` in the route with which a presale ticket is exchanged. */
const EXCHANGE = '6'
/** The `state` of a successful exchange. */
const ACCEPTED = 1
const MESSAGE_MS = 1500
const PHONE_FIELD = { label: '手机号', max: 11, clean: cleanPhone, placeholder: '请输入手机号' }

/**
 * The older form to sign up for a class. The user buys a ticket to attend a class again, or exchanges a presale ticket for
 * one with a date.
 */
export function useRetrainTicket() {
  const { activityId, payType } = usePage().query
  const isExchange = payType === EXCHANGE
  const runLater = usePageTimeout()

  const request = useRequest(async () => {
    const form = requireData(await offlineTicketApplyInfo({ activityId }))
    return { ...form, price: isExchange ? 0 : requireData(form.ticketPrice) }
  })
  const person = usePerson({ phone: PHONE_FIELD, ...LEGAL_PERSON_FIELDS })
  const { phone, name, identity } = person.fields
  watch(request.data, (form) => person.prefill({ phone: form?.telphone, name: form?.name, identity: form?.idNumber }))
  const isComplete = computed(() => Boolean(phone.value) && isPersonComplete(person))
  useLeaveGuard({ getLossWarning: () => person.hasInput() && UNSAVED_PERSONAL_DATA })

  const product = { kind: 'retrainTicket', id: activityId, name: '复训门票' }
  const purchase = usePurchase('retrainTicket', {
    product: () => product,
    target: () => CLASS_RESULT_ROUTE,
    async createOrder() {
      const order = await offlineTicketCreateOrder({
        activityId,
        ticketPrice: request.data.value!.ticketPrice,
        telphone: phone.value,
        name: name.value,
        idNumber: identity.value,
      })
      if (!order) return null
      switch (order.type) {
        case ORDER_ERROR.PRICE_CHANGED:
          toast('门票价格变动，请刷新重试')
          void request.reload()
          return 'explained'
        case ORDER_ERROR.CLOSED:
          toast('活动已关闭')
          runLater(MESSAGE_MS, goBackOrHome)
          return 'explained'
        case ORDER_ERROR.IDENTITY_MISMATCH:
          identity.error = IDENTITY_MISMATCH
          return 'explained'
      }
      storeTicketForResult(TICKET_TYPE.RETRAIN, activityId)
      return { orderNo: order.orderNo ?? '', orderId: order.id }
    },
  })

  const exchangeTicket = useVoucherExchange({
    activityId,
    async send(_: void, signal) {
      const result = requireData(await signUpForFree({ activityId }, { signal }))
      const { state, id: orderId, orderType: ticketType } = result
      return state === ACCEPTED ? { orderId, ticketType } : showExpired
    },
    onRejected: () => runLater(MESSAGE_MS, goHome),
  })

  function showExpired() {
    toast('您的预售门票已过期')
    runLater(MESSAGE_MS, goHome)
  }

  const signUp = useAction(async () => {
    if (isExchange) {
      await exchangeTicket()
      return
    }
    if (!isComplete.value || hasPersonError(person)) return

    const { userScore, ticketScore, ticketNumber: ticketsLeft, price } = request.data.value!
    const hasTooFewCredits = Number(userScore) < Number(ticketScore)
    if (hasTooFewCredits) await showNoticeAndLeave('当前学分不足')
    else if (ticketsLeft === 0) await showNoticeAndLeave('复训门票已售罄')
    else await purchase.pay({ method: METHOD.WECHAT, amount: String(price) })
  })

  async function showNoticeAndLeave(text: string) {
    await showNotice(text)
    await goBackOrHome()
  }

  /** The user has paid, and the server hasn't confirmed it yet. */
  const isConfirming = computed(() => isAwaitingConfirmation(product))
  const isBusy = computed(() => purchase.isLocked || exchangeTicket.isRunning.value || isConfirming.value)
  const canSignUp = computed(() => (isExchange || isComplete.value) && !isBusy.value)
  return { request, person, signUp, isConfirming, canSignUp }
}
