import { computed, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { INTRO_STATUS, TICKET_ERROR } from '@/apis/records/tickets'
import { actualCombatClassActivityWriteData, actualCombatClassPresellWriteData } from '@/apis/tickets'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, usePageTimeout, useRequest } from '@/composables'
import { ATTENDEE_FIELDS, isPersonComplete, validateAttendee } from '@/features/tickets/identity'
import { isSignedUp, useOwnTicketNotice } from '@/features/tickets/ownTicket'
import { NO_CHILD, useChildForm } from '@/features/tickets/useChild'
import { switchTab, usePage } from '@/navigation'
import { parseSignUpQuery } from './payTypes'

export type SignUpForm = ReturnType<typeof useSignUpForm>

/** The `companionType` of an order with a child. */
const WITH_CHILD = 1
/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

/** The form with which the user signs up for a class, alone or with a child. */
export function useSignUpForm() {
  const signUpQuery = parseSignUpQuery(usePage().query)
  const request = useFormRequest(signUpQuery)

  const member = usePerson(ATTENDEE_FIELDS)
  watch(request.data, (form) => member.prefill({ name: form?.name, identity: form?.idNumber }))
  const child = useChildForm(() => request.data.value)
  const hasChild = shallowRef(false)

  useLeaveGuard({ getLossWarning: () => (member.hasInput() || child.person.hasInput()) && UNSAVED_PERSONAL_DATA })

  /** Shows an error at each invalid name, and returns whether any field has an error. */
  function hasErrors(): boolean {
    const people = hasChild.value ? [member, child.person] : [member]
    return people.map(validateAttendee).includes(false)
  }

  return {
    signUpQuery,
    request,
    member,
    child,
    hasChild,
    isComplete: computed(() => isPersonComplete(member) && (!hasChild.value || child.isComplete.value)),
    hasErrors,
    toRequestFields: () => ({
      name: member.fields.name.value,
      idNumber: member.fields.identity.value,
      companionType: hasChild.value ? WITH_CHILD : '',
      ...(hasChild.value ? child.toRequestFields() : NO_CHILD),
    }),
  }
}

/** Loads the price, and what the server knows about the user. Users who can't sign up are led to another page. */
function useFormRequest(signUpQuery: ReturnType<typeof parseSignUpQuery>) {
  const { isPresale, strategyId, presellType, activityId, activityType, payType } = signUpQuery
  const runLater = usePageTimeout()
  const showOwnTicket = useOwnTicketNotice(signUpQuery)

  const request = useRequest(async () => {
    const response = isPresale
      ? await actualCombatClassPresellWriteData({ strategyId, presellType })
      : await actualCombatClassActivityWriteData({ strategyId, activityId, activityType, payType })
    const form = requireData(response)
    const hasVoucher = payType === INTRO_STATUS.EXCHANGE_VOUCHER || form.payType === INTRO_STATUS.EXCHANGE_VOUCHER
    return {
      ...form,
      /** The user exchanges a voucher for the ticket. */
      isFree: hasVoucher,
      title: isPresale ? form.presellTitle : form.activityTitle,
      price: hasVoucher ? 0 : requireData(form.price),
    }
  })

  watch(request.error, async (error) => {
    if (error?.code !== TICKET_ERROR.SIGN_UP_CLOSED) return
    // The server also sends this code to users who have a ticket. They may not know about it: if they have exchanged a voucher, the
    // response may have been lost.
    const hasTicket = !isPresale && (await isSignedUp(signUpQuery).catch(() => false))
    if (hasTicket) void showOwnTicket()
    else runLater(MESSAGE_MS, () => switchTab('pages/index/Index'))
  })
  return request
}
