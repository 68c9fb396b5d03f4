import { computed, shallowRef } from 'vue'
import type { ClassOrder, CompanionConf } from '@/apis/records/classSignUp'
import { getGradeList } from '@/apis/tickets'
import { usePerson } from '@/components/form/person/usePerson'
import { useRequest } from '@/composables'
import { getAgeError, isAttendeeComplete, ATTENDEE_FIELDS } from './identity'

export type ChildForm = ReturnType<typeof useChildForm>
export type ChildRequestFields = ReturnType<ChildForm['toRequestFields']>

/** The request fields of an order without a child. The server calls the child a companion. */
export const NO_CHILD = { companionName: '', companionIdCard: '', companionGradeId: '' }

interface AgeRules {
  /** The youngest and the oldest age. Missing if children of any age can come. */
  companionConf?: CompanionConf
  /** The current time on the server, from which the child's age is calculated. */
  serverTime?: number
}

/**
 * The form for a child whom the user brings to a class. `ChildFields` shows it. `getRules` returns `undefined` until
 * the page has loaded the rules. Until then, the page must not show the form.
 */
export function useChildForm(getRules: () => AgeRules | undefined) {
  const person = usePerson(ATTENDEE_FIELDS)
  const { name, identity } = person.fields
  const gradeId = shallowRef<number>()
  const grades = useRequest(async () => {
    const response = await getGradeList()
    if (!Array.isArray(response)) return undefined // `useRequest` treats this as a failure.
    return response.map((grade) => ({ value: grade.id, label: grade.name }))
  })

  /** Validates the identity number and the age that it contains, and shows the error. */
  function validateIdentity(): boolean {
    if (!person.validateField('identity')) return false
    const { companionConf: ageLimits = {}, serverTime = Date.now() } = getRules() ?? {}
    identity.error = getAgeError(identity.value, ageLimits, serverTime)
    return !identity.error
  }

  /** Fills in the child that an order contains, or empties the form if there is none. */
  function fillIn({ companionName = '', companionIdCard = '', companionGradeId }: ClassOrder) {
    person.setValue('name', companionName)
    person.setValue('identity', companionIdCard)
    gradeId.value = companionGradeId
  }

  return {
    person,
    gradeId,
    grades,
    validateIdentity,
    fillIn,
    /** Whether all fields are filled in. They may still contain errors. */
    isComplete: computed(() => isAttendeeComplete(person) && gradeId.value !== undefined),
    toRequestFields: () => ({
      companionName: name.value,
      companionIdCard: identity.value,
      companionGradeId: gradeId.value ?? '',
    }),
  }
}
