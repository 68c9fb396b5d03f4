import { reactive, shallowRef } from 'vue'
import { payTicket } from '@/apis/growth'
import { isRejection } from '@/apis/http'
import type { AssistantChoice } from '@/apis/records/training'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { cleanPhone, removeWhitespace, type Cleaner } from '@/components/form/text'
import { useLeaveGuard, usePageTimeout } from '@/composables'
import {
  toElectronicTicketOrder,
  createElectronicTicketProduct,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { back, onUnload, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow, ticketToBuy } from '@/services/handovers'
import { checkPromoteIdTime } from '@/services/promotion'
import { METHOD, usePurchase } from '@/services/purchase'
import { checkCards } from '@/utils/identity'
import { getNameError, normalizeName } from '@/utils/legalName'
import { formatText } from '@/utils/text'

/** Matches the start of a mainland mobile number with its country code, such as "+86 1". */
const CHINESE_MOBILE = /^(\+|00)?86[-\s]*1/

/** Foreign numbers keep the dash after the country code. Mainland numbers are reduced to their eleven digits. */
export const cleanMobile: Cleaner = (text) => (CHINESE_MOBILE.test(text) ? cleanPhone(text) : removeWhitespace(text))

/** The form for the person who will use an electronic ticket. The page of the ticket passes the ticket through storage. */
export function useBuyerForm() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const needsAssistant = query.showTeacher === 'true'
  const promoteId = Number(query.promoteId) || 0

  const { currentTicket: ticket, ticketInfo } = ticketToBuy.get() ?? {}
  onUnload(() => ticketToBuy.remove())
  /** The user has the ticket already, and can only read the form. */
  const isOwned = Boolean(ticket?.receive)

  const holder = (isOwned && ticketInfo) || {}
  const { name = '', mobile = '', certCode = '', address = '' } = holder
  const inputs = reactive({ name, mobile, certCode, address })
  const assistant = shallowRef<Partial<AssistantChoice>>({ chooseValue: holder.assistant })

  useLeaveGuard({
    getLossWarning: () => !isOwned && Object.values(inputs).some(Boolean) && UNSAVED_PERSONAL_DATA,
  })

  const getCleanInputs = () => ({
    name: normalizeName(inputs.name),
    mobile: formatText(inputs.mobile),
    certCode: formatText(inputs.certCode),
    address: inputs.address,
  })

  function getError(): string | undefined {
    const cleanInputs = getCleanInputs()
    if (!cleanInputs.name) return '请输入姓名！'
    const nameError = getNameError(cleanInputs.name)
    if (nameError) return nameError
    if (!cleanInputs.mobile) return '请输入电话号码'
    if (!checkCards(cleanInputs.certCode)) return '请输入正确的身份证号'
    if (needsAssistant && !assistant.value.teacherId) return '请选择助教老师'
    return undefined
  }

  const purchase = usePurchase('ticket', {
    product: () => createElectronicTicketProduct(ticket!.id, ticket!.subtitle),
    target: () => TICKET_PAID_ROUTE,
    async createOrder() {
      checkPromoteIdTime()
      const order = await payTicket({
        ticketId: ticket!.id,
        ...getCleanInputs(),
        parentId: promoteId || undefined,
        professorId: needsAssistant ? assistant.value.teacherId : undefined,
      })
      if (!order?.orderNo) return null
      orderToShow.update({ contentOrderNo: order.orderNo })
      return toElectronicTicketOrder(order.orderNo, order.id, promoteId)
    },
    onPaymentNotStarted(_, error) {
      if (!isRejection(error)) return
      toast('购买失败，请刷新重试')
      runLater(0, back)
    },
  })

  function submit() {
    const error = getError()
    if (error) toast(error)
    else void purchase.pay({ method: METHOD.WECHAT })
  }

  /** The page on which the user chooses an assistant calls this. */
  function chooseValue(choice?: AssistantChoice) {
    if (choice) assistant.value = choice
  }

  return { ticket, isOwned, needsAssistant, inputs, assistant, chooseValue, purchase, submit }
}
