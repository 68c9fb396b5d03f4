import { reactive, shallowRef } from 'vue'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { cleanPhone, removeWhitespace, type Cleaner } from '@/components/form/text'
import { useLeaveGuard } from '@/composables'
import { onUnload, usePage } from '@/navigation'
import { ticketToBuy } from '@/services/handovers/classes'
import { isValidIdNumber } from '@/utils/identity'
import { getNameError, normalizeName } from '@/utils/legalName'
import { removeSpacesAndEmoji } from '@/utils/text'

export type HolderForm = ReturnType<typeof useHolderForm>

/** Matches the start of a mainland mobile number with its country code, such as "+86 1" or "0086-1". */
const MAINLAND_MOBILE_WITH_COUNTRY_CODE = /^(\+|00)?86[-\s]*1/

/**
 * Reduces a mainland number with a country code to its eleven digits. Other numbers only lose their whitespace, because
 * foreign ones need the dash after the country code.
 */
export const cleanMobile: Cleaner = (text) =>
  MAINLAND_MOBILE_WITH_COUNTRY_CODE.test(text) ? cleanPhone(text) : removeWhitespace(text)

/** The form for the holder of an electronic ticket, which is the person who will use it. */
export function useHolderForm() {
  const needsAssistant = usePage().query.showTeacher === 'true'

  // The page of the ticket stores the ticket for this form. If the user hasn't come from there, nothing is stored.
  const { currentTicket: ticket, ticketInfo: savedHolder } = ticketToBuy.get() ?? {}
  onUnload(() => ticketToBuy.remove())
  /** Whether the user has the ticket already, and can only read the form. */
  const isOwned = Boolean(ticket?.receive)

  const holder = isOwned ? savedHolder : undefined
  const inputs = reactive({
    name: holder?.name ?? '',
    mobile: holder?.mobile ?? '',
    certCode: holder?.certCode ?? '',
    address: holder?.address ?? '',
  })
  /** The assistant who will look after the holder. The server sends only the name of one that was chosen earlier. */
  const assistant = shallowRef<{ id?: number; name?: string }>({ name: holder?.assistant })

  useLeaveGuard({
    getLossWarning() {
      const hasNewInput = !isOwned && Object.values(inputs).some(Boolean)
      return hasNewInput ? UNSAVED_PERSONAL_DATA : undefined
    },
  })

  /** `removeSpacesAndEmoji` removes whitespace and emoji. */
  const getCleanInputs = () => ({
    name: normalizeName(inputs.name),
    mobile: removeSpacesAndEmoji(inputs.mobile),
    certCode: removeSpacesAndEmoji(inputs.certCode),
    address: inputs.address,
  })

  /** Returns the first error in the form. */
  function getError(): string | undefined {
    const cleanInputs = getCleanInputs()
    if (!cleanInputs.name) return '请输入姓名！'
    const nameError = getNameError(cleanInputs.name)
    if (nameError) return nameError
    if (!cleanInputs.mobile) return '请输入电话号码'
    if (!isValidIdNumber(cleanInputs.certCode)) return '请输入正确的身份证号'
    if (needsAssistant && !assistant.value.id) return '请选择助教老师'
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
      professorId: needsAssistant ? assistant.value.id : undefined,
    }),
  }
}
