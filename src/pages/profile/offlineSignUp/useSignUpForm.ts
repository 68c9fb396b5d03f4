import { computed, shallowRef, watch } from 'vue'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard } from '@/composables'
import { ATTENDEE_FIELDS, isAttendeeComplete, validateAttendee } from '@/features/tickets/identity'
import { NO_CHILD as NO_CHILD_FIELDS, useChildForm } from '@/features/tickets/useChild'
import { usePage } from '@/navigation'
import { parseSignUpQuery } from './signUpQuery'
import { useClassRequest } from './useClassRequest'

export type SignUpForm = ReturnType<typeof useSignUpForm>

/** The fields of an order about the people who take part. */
export type AttendeeFields = ReturnType<SignUpForm['toRequestFields']>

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

  const isComplete = computed(() => {
    const isChildComplete = !hasChild.value || child.isComplete.value
    return isAttendeeComplete(member) && isChildComplete
  })

  /** Shows the errors of all invalid fields, and returns whether there are none. */
  function validate(): boolean {
    const people = hasChild.value ? [member, child.person] : [member]
    // Not `people.every(validateAttendee)`, which would stop at the first invalid person and not show the other errors.
    const results = people.map(validateAttendee)
    return results.every(Boolean)
  }

  const toRequestFields = () => ({
    name: member.fields.name.value,
    idNumber: member.fields.identity.value,
    companionType: hasChild.value ? COMPANION_TYPE_CHILD : '',
    ...(hasChild.value ? child.toRequestFields() : NO_CHILD_FIELDS),
  })

  return { signUpQuery, classRequest, member, child, hasChild, isComplete, validate, toRequestFields }
}
