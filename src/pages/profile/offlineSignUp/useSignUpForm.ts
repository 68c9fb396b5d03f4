import { computed, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { actualCombatClassActivityWriteData, actualCombatClassPresellWriteData } from '@/apis/practice'
import { INTRO_STATUS, TICKET_ERROR } from '@/apis/records/tickets'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, usePageTimeout, useRequest } from '@/composables'
import { hasPersonError, isPersonComplete, LEGAL_PERSON_FIELDS } from '@/features/tickets/identity'
import { isSignedUp, useShowOwnTicket } from '@/features/tickets/ownTicket'
import { NO_CHILD, useChild } from '@/features/tickets/useChild'
import { switchTab, usePage } from '@/navigation'
import { parseSignUpQuery } from './payTypes'

export type SignUpForm = ReturnType<typeof useSignUpForm>

/** The form with which the user signs up for a class, alone or with a child. */
export function useSignUpForm() {
  const signUpQuery = parseSignUpQuery(usePage().query)
  const { isPresale, strategyId, presellType, activityId, activityType, payType } = signUpQuery
  const runLater = usePageTimeout()
  const showOwnTicket = useShowOwnTicket(signUpQuery)

  const request = useRequest(async () => {
    const response = isPresale
      ? await actualCombatClassPresellWriteData({ strategyId, presellType })
      : await actualCombatClassActivityWriteData({ strategyId, activityId, activityType, payType })
    const form = requireData(response)
    /** The user has a voucher, and exchanges it for the ticket. */
    const isFree = payType === INTRO_STATUS.EXCHANGE || form.payType === INTRO_STATUS.EXCHANGE
    return {
      ...form,
      isFree,
      title: isPresale ? form.presellTitle : form.activityTitle,
      price: isFree ? 0 : requireData(form.price),
    }
  })
  watch(request.error, async (error) => {
    if (error?.code !== TICKET_ERROR.SIGN_UP_CLOSED) return
    // The user may have exchanged a voucher, and the response was lost. Then they have a ticket, and the class isn't closed.
    const hasTicket = !isPresale && (await isSignedUp(signUpQuery).catch(() => false))
    if (hasTicket) void showOwnTicket()
    else runLater(1500, () => switchTab('pages/index/Index'))
  })

  const member = usePerson(LEGAL_PERSON_FIELDS)
  watch(request.data, (form) => member.prefill({ name: form?.name, identity: form?.idNumber }))

  const child = useChild(() => request.data.value)
  const hasChild = shallowRef(false)

  useLeaveGuard({ getLossWarning: () => (member.hasInput() || child.person.hasInput()) && UNSAVED_PERSONAL_DATA })

  /** The general advice about identity numbers is hidden when an error appears at one, until the next input. */
  const isAdviceVisible = shallowRef(true)
  watch([() => member.fields.identity.error, () => child.person.fields.identity.error], (errors, oldErrors) => {
    const hasNewError = errors.some((error, index) => error && error !== oldErrors[index])
    if (hasNewError) isAdviceVisible.value = false
  })

  return {
    signUpQuery,
    request,
    member,
    child,
    hasChild,
    isAdviceVisible,
    isComplete: computed(() => isPersonComplete(member) && (!hasChild.value || child.isComplete.value)),
    /** Validates the names, so that each invalid one shows its error. */
    hasErrors() {
      const people = hasChild.value ? [member, child.person] : [member]
      return people.map(hasPersonError).includes(true)
    },
    toRequestFields: () => ({
      name: member.fields.name.value,
      idNumber: member.fields.identity.value,
      companionType: hasChild.value ? 1 : '',
      ...(hasChild.value ? child.toRequestFields() : NO_CHILD),
    }),
  }
}
