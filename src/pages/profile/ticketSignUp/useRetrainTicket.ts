import { computed } from 'vue'
import { requireData } from '@/apis/http'
import { ORDER_ERROR } from '@/apis/records/classSignUp'
import { TICKET_TYPE } from '@/apis/records/tickets'
import { offlineTicketCreateOrder, signUpForFree } from '@/apis/tickets'
import { useAction, usePageTimeout } from '@/composables'
import { IDENTITY_MISMATCH_MESSAGE, validateAttendee } from '@/features/tickets/identity'
import { showNotice } from '@/features/tickets/notice'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from '@/features/tickets/resultPage'
import { ExchangeRejection, useVoucherExchange } from '@/features/tickets/useVoucherExchange'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome, goHome } from '@/services/leavePage'
import { isProductAwaitingConfirmation, PAY_METHOD, usePurchase } from '@/services/purchase'
import { useRetrainForm } from './useRetrainForm'

/** The `state` of a successful exchange. */
const EXCHANGE_ACCEPTED = 1

/**
 * The previous version of the form with which users sign up for a class. Some old links still lead to it. The user
 * either buys a ticket to attend the class again (a "retrain ticket"), or exchanges a voucher for a ticket.
 */
export function useRetrainTicket() {
  const { activityId, isExchange, request, person, isComplete } = useRetrainForm()
  const { phone, name, identity } = person.fields
  const runLater = usePageTimeout()

  const product = { kind: 'retrainTicket', id: activityId, name: '复训门票' }
  const purchase = usePurchase('retrainTicket', {
    getProduct: () => product,
    getPageAfterPayment: () => CLASS_RESULT_ROUTE,
    async getOrderToPay() {
      const order = await offlineTicketCreateOrder({
        activityId,
        ticketPrice: request.data.value!.price,
        telphone: phone.value,
        name: name.value,
        idNumber: identity.value,
      })
      if (!order) return null
      const wasErrorShown = showOrderError(order.type)
      if (wasErrorShown) return 'userInformed'
      storeTicketForResult(TICKET_TYPE.RETRAIN, activityId)
      return { orderNo: order.orderNo ?? '', orderId: order.id }
    },
  })

  /** Shows why the server has rejected an order. Returns false if there is no such error. */
  function showOrderError(orderError: number | undefined): boolean {
    switch (orderError) {
      case ORDER_ERROR.PRICE_CHANGED:
        toast('门票价格变动，请刷新重试')
        void request.reload()
        return true
      case ORDER_ERROR.CLOSED:
        toast('活动已关闭')
        runLater(MESSAGE_READING_MS, goBackOrHome)
        return true
      case ORDER_ERROR.IDENTITY_MISMATCH:
        identity.error = IDENTITY_MISMATCH_MESSAGE
        return true
      default:
        return false
    }
  }

  const exchangeVoucher = useVoucherExchange({
    activityId,
    async send(_: void, signal) {
      const result = requireData(await signUpForFree({ activityId }, { signal }))
      // The server doesn't say why it has rejected the exchange. Unless the user turns out to have a ticket already,
      // the app assumes that the voucher has expired: `useVoucherExchange` then calls `showExpired`.
      if (result.state !== EXCHANGE_ACCEPTED) throw new ExchangeRejection(showExpired)
      return { orderId: result.id, ticketType: result.orderType }
    },
    onErrorCode: () => runLater(MESSAGE_READING_MS, goHome),
  })

  function showExpired() {
    toast('您的预售门票已过期')
    runLater(MESSAGE_READING_MS, goHome)
  }

  const signUp = useAction(async () => {
    if (isExchange) await exchangeVoucher()
    else await buyTicket()
  })

  async function buyTicket() {
    if (!isComplete.value || !validateAttendee(person)) return

    const { userScore: credits, ticketScore: requiredCredits, ticketNumber: ticketsLeft, price } = request.data.value!
    if (Number(credits) < Number(requiredCredits)) await showNoticeAndLeave('当前学分不足')
    else if (ticketsLeft === 0) await showNoticeAndLeave('复训门票已售罄')
    else await purchase.pay({ method: PAY_METHOD.WECHAT, amount: String(price) })
  }

  async function showNoticeAndLeave(text: string) {
    await showNotice(text)
    await goBackOrHome()
  }

  /** Whether the user has paid, but the server hasn't confirmed the payment yet. */
  const isConfirming = computed(() => isProductAwaitingConfirmation(product))
  const isBusy = computed(() => purchase.isLocked || exchangeVoucher.isLocked.value || isConfirming.value)
  const canSignUp = computed(() => (isExchange || isComplete.value) && !isBusy.value)
  return { request, person, signUp, isConfirming, canSignUp }
}
