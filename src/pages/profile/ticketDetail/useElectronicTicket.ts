import { computed } from 'vue'
import { closeTicketOrder } from '@/apis/growth'
import { getTrainAccMealConfig } from '@/apis/study'
import {
  electronicOrder,
  electronicProduct,
  HANDED_TICKET,
  loadElectronicTicket,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID } from '@/features/training/places'
import { statusOrNone } from '@/features/training/status'
import { useClosing } from '@/features/training/useClosing'
import { inSeconds, useAction, useCountdown, useRecord } from '@/habits'
import { push, scrollPageTo, topPage, usePage, type Params } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { setPromoteId } from '@/services/promotion'
import { isConfirming, METHOD, onReturnUnlessPaying, usePurchase } from '@/services/purchase'
import { trainingProjects } from '@/services/training'
import { passLogin, passPhone } from '@/store/gate'
import { lacksPhone } from '@/store/session'
import { wait } from '@/utils/wait'

const TOAST_MS = 1500

/** An electronic ticket: buying it, its open order, and its lodging. */
export function useElectronicTicket() {
  const page = usePage()
  /** Whoever has left while the server was asked stays where they are. */
  const open = async (path: string, query: Params) => topPage.value === page && push(path, query)
  const { id } = page.query
  const promoteId = Number(page.query.promoteId) || 0
  setPromoteId(page.query.promoteId)

  const record = useRecord(async () => {
    const found = await loadElectronicTicket(id, promoteId)
    const { surplusTime = 0, currentTicket } = found
    const payUntil = surplusTime > 0 ? inSeconds(surplusTime) : undefined
    const lodging = currentTicket.receive ? await getTrainAccMealConfig({ ticketId: id }).catch(() => null) : null
    return { ...found, payUntil, hasLodging: Number(lodging?.ticketId) > 0 && Number(lodging?.accommodationAmount) > 0 }
  })
  const loaded = () => record.data.value!
  const { left } = useCountdown(() => record.data.value?.payUntil)

  const purchase = usePurchase('ticket', {
    product: () => electronicProduct(id, loaded().currentTicket.subtitle),
    target: () => TICKET_PAID,
    order() {
      const open = loaded().unpaidOrderInfo
      return open ? electronicOrder(open.orderCode, open.orderId) : Promise.resolve(null)
    },
  })
  onReturnUnlessPaying(purchase, () => {
    scrollPageTo(page, 0, false)
    return record.reload()
  })

  async function openForm() {
    const fresh = await loadElectronicTicket(id, promoteId)
    storage.set(HANDED_TICKET, fresh)
    const showTeacher = Boolean(fresh.currentTicket.openAssistant)
    await open('pages/profile/signUp/SignUp', { showTeacher, promoteId })
  }

  const signUp = useAction(async (): Promise<unknown> => {
    const { userStatus, haveProfessor, leftover = 0, currentTicket, payUntil, unpaidOrderInfo } = await record.current()
    if (currentTicket.receive || payUntil) return // the page shows by now what was bought
    if (!passLogin() || !passPhone(() => lacksPhone() || userStatus === 0)) return
    if (!promoteId || !haveProfessor)
      return dialog({ title: '提示', text: '报名链接已失效，请联系助教获取最新报名链接', confirmText: '知道了' })
    if (leftover <= 0) return toast('门票数量不足，无法购买')
    return unpaidOrderInfo ? closeOpen(true) : openForm() // one whose time is over gives way
  })

  const close = useClosing({
    send: ({ orderNo }: { orderNo?: string; again?: boolean }, signal) =>
      closeTicketOrder({ ticketOrderNum: orderNo }, { signal }),
    open: async () => (await loadElectronicTicket(id, promoteId)).unpaidOrderInfo?.orderCode,
    async done({ again }) {
      if (again) return openForm()
      toast('订单已取消')
      await wait(TOAST_MS)
      await record.reload()
    },
  })
  const closeOpen = (again: boolean) => close({ orderNo: loaded().unpaidOrderInfo?.orderCode, again })

  const openLodging = useAction(async () => {
    const { hasAccMealOrder } = await statusOrNone(Number(id))
    const { lodging, lodgingDetail } = trainingProjects.deveruvo
    await open(hasAccMealOrder ? lodgingDetail : lodging, { ticketId: id })
  })

  return {
    id,
    record,
    confirming: computed(() => isConfirming(electronicProduct(id))),
    left,
    signUp,
    pay: () => purchase.pay({ method: METHOD.WECHAT }),
    cancel: () => closeOpen(false),
    buyAgain: () => closeOpen(true),
    openLodging,
    busy: computed(() => purchase.locked || close.running.value),
  }
}
