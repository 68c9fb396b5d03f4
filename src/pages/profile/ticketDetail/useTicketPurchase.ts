import { computed } from 'vue'
import { closeTicketOrder } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { useAction, useCountdown } from '@/composables'
import {
  createElectronicTicketProduct,
  loadElectronicTicket,
  toElectronicTicketOrder,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { usePushFromPage } from '@/features/training/usePushFromPage'
import { scrollPageTo, usePage } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { ticketToBuy } from '@/services/handovers/classes'
import { PAY_METHOD, onReturnOrPaid, usePurchase } from '@/services/purchase'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhone } from '@/store/session'
import { wait } from '@/utils/wait'
import type { ElectronicTicketState } from './useElectronicTicket'

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

/**
 * The purchase of an electronic ticket. Signing up leads to the form for the buyer, which creates the order. If the user
 * doesn't pay there, the unpaid order can be paid or canceled here.
 */
export function useTicketPurchase({ id, promoteId, request }: ElectronicTicketState) {
  const page = usePage()
  const pushFromPage = usePushFromPage()
  const getData = () => request.data.value!

  const signUp = useAction(async () => {
    const {
      isOwned,
      expiresAt,
      userStatus,
      haveProfessor,
      leftover = 0,
      unpaidOrderInfo,
    } = await request.getLatestData()
    // The user may have bought the ticket in the meantime.
    if (isOwned || expiresAt) return
    const lacksPhoneOnServer = userStatus === 0
    if (!requireLogin() || !requirePhone(() => lacksPhone() || lacksPhoneOnServer)) return

    const isFromAssistant = promoteId && haveProfessor
    if (!isFromAssistant) {
      await showDialog({ title: '提示', text: '报名链接已失效，请联系助教获取最新报名链接', confirmText: '知道了' })
      return
    }
    if (leftover <= 0) {
      toast('门票数量不足，无法购买')
      return
    }
    // An expired order has to be canceled before the user can buy the ticket again.
    if (unpaidOrderInfo) await cancelOrder({ buysAgain: true })
    else await openBuyerForm()
  })

  async function openBuyerForm() {
    const ticket = await loadElectronicTicket(id, promoteId)
    ticketToBuy.set(ticket)
    const showTeacher = Boolean(ticket.currentTicket.openAssistant)
    await pushFromPage('pages/profile/signUp/SignUp', { showTeacher, promoteId })
  }

  // The unpaid order

  const { secondsLeft } = useCountdown(() => request.data.value?.expiresAt)
  const purchase = usePurchase('ticket', {
    getProduct: () => createElectronicTicketProduct(id, getData().currentTicket.subtitle),
    getTarget: () => TICKET_PAID_ROUTE,
    async createOrder() {
      const order = getData().unpaidOrderInfo
      return order ? toElectronicTicketOrder(order.orderCode, order.orderId) : null
    },
  })
  onReturnOrPaid(purchase, () => {
    scrollPageTo(page, 0, false)
    return request.reload()
  })

  const sendCancellation = useOrderCancellation({
    sendCancellation: ({ orderNo }: { orderNo?: string; buysAgain: boolean }, signal) =>
      closeTicketOrder({ ticketOrderNum: orderNo }, { signal }),
    async fetchUnpaidOrderNo() {
      const { unpaidOrderInfo } = await loadElectronicTicket(id, promoteId)
      return unpaidOrderInfo?.orderCode
    },
    async onCanceled({ buysAgain }) {
      if (buysAgain) return openBuyerForm()
      toast('订单已取消')
      await wait(MESSAGE_MS)
      await request.reload()
    },
  })
  const cancelOrder = ({ buysAgain }: { buysAgain: boolean }) =>
    sendCancellation({ orderNo: getData().unpaidOrderInfo?.orderCode, buysAgain })

  return {
    signUp,
    secondsLeft,
    pay: () => purchase.pay({ method: PAY_METHOD.WECHAT }),
    cancelOrder,
    isBusy: computed(() => purchase.isLocked || sendCancellation.isRunning.value),
  }
}
