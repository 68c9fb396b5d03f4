import { reactive, shallowRef } from 'vue'
import { payTicket } from '@/apis/growth'
import { isRefusal } from '@/apis/http'
import type { AssistantChoice, ElectronicTicketDetail } from '@/apis/records/training'
import { UNKEPT } from '@/components/form/person/unkept'
import { cleanPhone, withoutBlanks, type Cleaner } from '@/components/form/text'
import { electronicOrder, electronicProduct, HANDED_TICKET } from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID } from '@/features/training/places'
import { useLater, useLeaving } from '@/habits'
import { back, onUnload, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { checkPromoteIdTime } from '@/services/promotion'
import { METHOD, usePurchase, writeOrder } from '@/services/purchase'
import { checkCards } from '@/utils/identity'
import { faultOfName, tidyName } from '@/utils/legalName'
import { formatText } from '@/utils/text'

/** Numbers from abroad keep the dash behind their country; those from here come out as the eleven digits. */
export const cleanMobile: Cleaner = (text) => (/^(\+|00)?86[-\s]*1/.test(text) ? cleanPhone(text) : withoutBlanks(text))

const handedTicket = () => storage.get<ElectronicTicketDetail>(HANDED_TICKET) ?? {}

/** Who an electronic ticket is for, and its order. */
export function useBuyerForm() {
  const { query } = usePage()
  const later = useLater()
  const asksAssistant = query.showTeacher === 'true'
  const promoteId = Number(query.promoteId) || 0
  const { currentTicket: ticket, ticketInfo } = handedTicket()
  onUnload(() => storage.remove(HANDED_TICKET))

  const held = Boolean(ticket?.receive)
  const { name = '', mobile = '', certCode = '', address = '', assistant: known } = (held && ticketInfo) || {}
  const typed = reactive({ name, mobile, certCode, address })
  const assistant = shallowRef<Partial<AssistantChoice>>({ chooseValue: known })

  useLeaving({ loses: () => !held && Object.values(typed).some(Boolean) && UNKEPT })

  const holder = () => ({
    name: tidyName(typed.name),
    mobile: formatText(typed.mobile),
    certCode: formatText(typed.certCode),
    address: typed.address,
  })

  function lack(): string | undefined {
    const { name, mobile, certCode } = holder()
    const fault = faultOfName(name)
    if (!name) return '请输入姓名！'
    if (fault) return fault
    if (!mobile) return '请输入电话号码'
    if (!checkCards(certCode)) return '请输入正确的身份证号'
    return asksAssistant && !assistant.value.teacherId ? '请选择助教老师' : undefined
  }

  const purchase = usePurchase('ticket', {
    product: () => electronicProduct(ticket!.id, ticket!.subtitle),
    target: () => TICKET_PAID,
    async order() {
      checkPromoteIdTime()
      const professorId = asksAssistant ? assistant.value.teacherId : undefined
      const placed = await payTicket({
        ticketId: ticket!.id,
        ...holder(),
        parentId: promoteId || undefined,
        professorId,
      })
      if (!placed?.orderNo) return null
      writeOrder({ contentOrderNo: placed.orderNo })
      return electronicOrder(placed.orderNo, placed.id, promoteId)
    },
    stranded(_, failure) {
      if (!isRefusal(failure)) return
      toast('购买失败，请刷新重试')
      later(0, back)
    },
  })

  function submit() {
    const wrong = lack()
    if (wrong) toast(wrong)
    else void purchase.pay({ method: METHOD.WECHAT })
  }

  function chooseValue(choice?: AssistantChoice) {
    if (choice) assistant.value = choice
  }

  return { ticket, held, asksAssistant, typed, assistant, chooseValue, purchase, submit }
}
