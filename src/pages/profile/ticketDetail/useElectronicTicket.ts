import { computed } from 'vue'
import { closeTicketOrder } from '@/apis/growth'
import { getTrainAccMealConfig } from '@/apis/study'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { secondsFromNow, useAction, useCountdown, useRequest } from '@/composables'
import {
  toElectronicTicketOrder,
  createElectronicTicketProduct,
  loadElectronicTicket,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { loadTicketStatus } from '@/features/training/ticketStatus'
import { push, scrollPageTo, topPage, usePage, type Params } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { ticketToBuy } from '@/services/handovers'
import { setPromoteId } from '@/services/promotion'
import { isAwaitingConfirmation, METHOD, onReturnUnlessPaying, usePurchase } from '@/services/purchase'
import { trainingProjects } from '@/services/training'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhone } from '@/store/session'
import { wait } from '@/utils/wait'

const MESSAGE_MS = 1500

/** An electronic ticket that the user can buy here, or has bought. Its unpaid order can be paid or canceled. */
export function useElectronicTicket() {
  const page = usePage()
  const { id } = page.query
  const promoteId = Number(page.query.promoteId) || 0
  setPromoteId(page.query.promoteId)

  const request = useRequest(async () => {
    const detail = await loadElectronicTicket(id, promoteId)
    const { surplusTime = 0, currentTicket } = detail
    const expiresAt = surplusTime > 0 ? secondsFromNow(surplusTime) : undefined
    const isOwned = Boolean(currentTicket.receive)
    return { ...detail, expiresAt, hasLodging: isOwned && (await loadHasLodging()) }
  })
  const getData = () => request.data.value!

  async function loadHasLodging(): Promise<boolean> {
    const lodging = await getTrainAccMealConfig({ ticketId: id }).catch(() => null)
    return Number(lodging?.ticketId) > 0 && Number(lodging?.accommodationAmount) > 0
  }

  /** Does nothing if the user has left the page while the server was asked. */
  async function openPage(path: string, query: Params) {
    if (topPage.value === page) await push(path, query)
  }

  const signUp = useAction(async () => {
    const detail = await request.getLatestData()
    // The user may have bought the ticket in the meantime.
    if (detail.currentTicket.receive || detail.expiresAt) return
    if (!requireLogin() || !requirePhone(() => lacksPhone() || detail.userStatus === 0)) return

    const isLinkValid = promoteId && detail.haveProfessor
    if (!isLinkValid) {
      await showDialog({ title: '提示', text: '报名链接已失效，请联系助教获取最新报名链接', confirmText: '知道了' })
      return
    }
    const { leftover = 0 } = detail
    if (leftover <= 0) {
      toast('门票数量不足，无法购买')
      return
    }
    // An expired order has to be canceled before the user can buy the ticket again.
    if (detail.unpaidOrderInfo) await cancelOrder({ buysAgain: true })
    else await openBuyerForm()
  })

  async function openBuyerForm() {
    const ticket = await loadElectronicTicket(id, promoteId)
    ticketToBuy.set(ticket)
    const showTeacher = Boolean(ticket.currentTicket.openAssistant)
    await openPage('pages/profile/signUp/SignUp', { showTeacher, promoteId })
  }

  // The unpaid order

  const { secondsLeft } = useCountdown(() => request.data.value?.expiresAt)
  const purchase = usePurchase('ticket', {
    product: () => createElectronicTicketProduct(id, getData().currentTicket.subtitle),
    target: () => TICKET_PAID_ROUTE,
    async createOrder() {
      const order = getData().unpaidOrderInfo
      return order ? toElectronicTicketOrder(order.orderCode, order.orderId) : null
    },
  })
  onReturnUnlessPaying(purchase, () => {
    scrollPageTo(page, 0, false)
    return request.reload()
  })

  const sendCancellation = useOrderCancellation({
    send: ({ orderNo }: { orderNo?: string; buysAgain: boolean }, signal) =>
      closeTicketOrder({ ticketOrderNum: orderNo }, { signal }),
    async fetchUnpaidOrderNo() {
      const { unpaidOrderInfo } = await loadElectronicTicket(id, promoteId)
      return unpaidOrderInfo?.orderCode
    },
    async onSuccess({ buysAgain }) {
      if (buysAgain) return openBuyerForm()
      toast('订单已取消')
      await wait(MESSAGE_MS)
      await request.reload()
    },
  })
  const cancelOrder = ({ buysAgain }: { buysAgain: boolean }) =>
    sendCancellation({ orderNo: getData().unpaidOrderInfo?.orderCode, buysAgain })

  // Lodging

  const openLodging = useAction(async () => {
    const { hasAccMealOrder } = await loadTicketStatus(Number(id))
    const { lodging, lodgingDetail } = trainingProjects.deveruvo
    await openPage(hasAccMealOrder ? lodgingDetail : lodging, { ticketId: id })
  })

  return {
    id,
    request,
    /** The user has paid, and the server hasn't confirmed it yet. */
    isConfirming: computed(() => isAwaitingConfirmation(createElectronicTicketProduct(id))),
    signUp,
    secondsLeft,
    pay: () => purchase.pay({ method: METHOD.WECHAT }),
    cancel: () => cancelOrder({ buysAgain: false }),
    buyAgain: () => cancelOrder({ buysAgain: true }),
    openLodging,
    isBusy: computed(() => purchase.isLocked || sendCancellation.isRunning.value),
  }
}
