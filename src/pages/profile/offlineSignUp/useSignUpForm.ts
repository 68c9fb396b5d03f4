import { computed, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { TICKET_ERROR } from '@/apis/records/tickets'
import { actualCombatClassActivityWriteData, actualCombatClassPresellWriteData } from '@/apis/tickets'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, usePageTimeout, useRequest } from '@/composables'
import { ATTENDEE_FIELDS, isAttendeeComplete, validateAttendee } from '@/features/tickets/identity'
import { fetchIsSignedUp, useOwnTicketsRedirect } from '@/features/tickets/ownTicket'
import { NO_CHILD, useChildForm } from '@/features/tickets/useChild'
import { switchTab, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { parseSignUpQuery } from './signUpQuery'

export type SignUpForm = ReturnType<typeof useSignUpForm>

/** The `companionType` of an order with a child. */
const COMPANION_TYPE_CHILD = 1

/** The form with which the user signs up for a class, alone or with a child. */
export function useSignUpForm() {
  const signUpQuery = parseSignUpQuery(usePage().query)
  const classRequest = useClassRequest(signUpQuery)

  const member = usePerson(ATTENDEE_FIELDS)
  watch(classRequest.data, (classInfo) => member.prefill({ name: classInfo?.name, identity: classInfo?.idNumber }))
  const child = useChildForm(() => classRequest.data.value)
  const hasChild = shallowRef(false)

  const hasInput = () => member.hasInput() || child.person.hasInput()
  useLeaveGuard({ getLossWarning: () => (hasInput() ? UNSAVED_PERSONAL_DATA : undefined) })

  /** Shows an error at each invalid name, and returns whether all fields are valid. */
  function validate(): boolean {
    const people = hasChild.value ? [member, child.person] : [member]
    // Everybody is validated, even after the first error, because `validateAttendee` also shows the errors.
    const results = people.map(validateAttendee)
    return !results.includes(false)
  }

  return {
    signUpQuery,
    classRequest,
    member,
    child,
    hasChild,
    isComplete: computed(() => isAttendeeComplete(member) && (!hasChild.value || child.isComplete.value)),
    validate,
    toRequestFields: () => ({
      name: member.fields.name.value,
      idNumber: member.fields.identity.value,
      companionType: hasChild.value ? COMPANION_TYPE_CHILD : '',
      ...(hasChild.value ? child.toRequestFields() : NO_CHILD),
    }),
  }
}

/**
 * Loads the price of the class, and what the server knows about the user. Users who can't sign up are led to another
 * page.
 */
function useClassRequest(signUpQuery: ReturnType<typeof parseSignUpQuery>) {
  const { isPresale, strategyId, invitationType, activityId, activityType, introStatus } = signUpQuery
  const runLater = usePageTimeout()
  const redirectToOwnTickets = useOwnTicketsRedirect(signUpQuery)

  const request = useRequest(async () => {
    const response = isPresale
      ? await actualCombatClassPresellWriteData({ strategyId, presellType: invitationType })
      : await actualCombatClassActivityWriteData({ strategyId, activityId, activityType, payType: introStatus })
    const classInfo = requireData(response)
    // The status may have changed since the user has opened the form.
    const usesVoucher = [introStatus, classInfo.payType].includes(INTRO_STATUS.EXCHANGE_VOUCHER)
    return {
      ...classInfo,
      /** The user exchanges a voucher for the ticket, and pays nothing. */
      usesVoucher,
      title: isPresale ? classInfo.presellTitle : classInfo.activityTitle,
      price: usesVoucher ? 0 : requireData(classInfo.price),
    }
  })

  watch(request.error, async (error) => {
    if (error?.code !== TICKET_ERROR.SIGN_UP_CLOSED) return
    // The server also sends this code to users who already have a ticket. They may not know that they have one, because
    // the response to the exchange of their voucher may have been lost.
    const hasTicket = !isPresale && (await fetchIsSignedUp(signUpQuery).catch(() => false))
    if (hasTicket) void redirectToOwnTickets()
    else runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index'))
  })
  return request
}
