import { reactive, shallowRef } from 'vue'
import type { AssistantChoice } from '@/apis/records/assistants'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { cleanPhone, removeWhitespace, type Cleaner } from '@/components/form/text'
import { useLeaveGuard } from '@/composables'
import { onUnload, usePage } from '@/navigation'
import { ticketToBuy } from '@/services/handovers/classes'
import { checkCards } from '@/utils/identity'
import { getNameError, normalizeName } from '@/utils/legalName'
import { formatText } from '@/utils/text'

export type BuyerForm = ReturnType<typeof useBuyerForm>

/** Matches the start of a mainland mobile number with its country code, such as "+86 1" or "0086-1". */
const CHINESE_MOBILE = /^(\+|00)?86[-\s]*1/

/** Foreign numbers keep the dash after the country code. Mainland numbers are reduced to their eleven digits. */
export const cleanMobile: Cleaner = (text) => (CHINESE_MOBILE.test(text) ? cleanPhone(text) : removeWhitespace(text))

/** The form for the person who will use an electronic ticket. */
export function useBuyerForm() {
  const needsAssistant = usePage().query.showTeacher === 'true'

  /** Missing if the user hasn't come from the page of the ticket, which stores the ticket for this form. */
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

  /** Returns the first error in the form. */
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

  return {
    ticket,
    isOwned,
    needsAssistant,
    inputs,
    assistant,
    getError,
    toRequestFields: () => ({
      ...getCleanInputs(),
      // The server calls assistants professors.
      professorId: needsAssistant ? assistant.value.teacherId : undefined,
    }),
  }
}
