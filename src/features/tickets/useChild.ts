import { computed, shallowRef } from 'vue'
import { getGradeList } from '@/apis/practice'
import type { CompanionConf } from '@/apis/records/tickets'
import { usePerson } from '@/components/form/person/usePerson'
import { useRequest } from '@/composables'
import { getAgeError, isPersonComplete, LEGAL_PERSON_FIELDS } from './identity'

export type Child = ReturnType<typeof useChild>

/** What an order contains if no child comes along. */
export const NO_CHILD = { companionName: '', companionIdCard: '', companionGradeId: '' }

/**
 * The child who comes along to a class. `ChildFields` shows the form rows. `getClass` returns the age limits and the date by
 * which the age is counted, once the server has sent them.
 */
export function useChild(getClass: () => { companionConf?: CompanionConf; serverTime?: number } | undefined) {
  const person = usePerson(LEGAL_PERSON_FIELDS)
  const { name, identity } = person.fields
  const gradeId = shallowRef<number>()
  const grades = useRequest(async () => {
    const response = await getGradeList()
    if (!Array.isArray(response)) return undefined
    return response.map((grade) => ({ value: grade.id, label: grade.name }))
  })

  /** Validates the identity number and the age that it contains, and shows the error. */
  function validateIdentity(): boolean {
    const { companionConf = {}, serverTime = Date.now() } = getClass() ?? {}
    const isIdentityValid = person.validateField('identity')
    if (isIdentityValid) identity.error = getAgeError(identity.value, companionConf, serverTime)
    return !identity.error
  }

  return {
    person,
    gradeId,
    grades,
    validateIdentity,
    isComplete: computed(() => isPersonComplete(person) && gradeId.value !== undefined),
    toRequestFields: () => ({
      companionName: name.value,
      companionIdCard: identity.value,
      companionGradeId: gradeId.value ?? '',
    }),
  }
}
