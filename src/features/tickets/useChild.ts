import { computed, shallowRef } from 'vue'
import type { CompanionConf } from '@/apis/records/tickets'
import { getGradeList } from '@/apis/tickets'
import { usePerson } from '@/components/form/person/usePerson'
import { useRequest } from '@/composables'
import { getAgeError, isPersonComplete, LEGAL_PERSON_FIELDS } from './identity'

export type Child = ReturnType<typeof useChild>

/** The fields of an order without a child. */
export const NO_CHILD = { companionName: '', companionIdCard: '', companionGradeId: '' }

interface ClassRules {
  /** The age limits. */
  companionConf?: CompanionConf
  /** The age is counted on this day. */
  serverTime?: number
}

/**
 * The details of the child whom a user brings to a class. `ChildFields` shows the form rows. `getRules` returns `undefined` until
 * the server has sent the rules of the class.
 */
export function useChild(getRules: () => ClassRules | undefined) {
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
    const { companionConf = {}, serverTime = Date.now() } = getRules() ?? {}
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
