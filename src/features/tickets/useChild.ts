import { computed, shallowRef } from 'vue'
import { getGradeList } from '@/apis/practice'
import type { CompanionConf } from '@/apis/records/tickets'
import { usePerson } from '@/components/form/person/usePerson'
import { useRecord } from '@/habits'
import { ageTip, isFilledIn, LEGAL_PERSON } from './identity'

/** As an order names nobody. */
export const NO_CHILD = { companionName: '', companionIdCard: '', companionGradeId: '' }

/** The child who comes along. `ChildFields` draws it. */
export function useChild(run: () => { companionConf?: CompanionConf; serverTime?: number } | undefined) {
  const person = usePerson(LEGAL_PERSON)
  const { name, identity } = person.fields
  const gradeId = shallowRef<number>()
  const grades = useRecord(async () => {
    const found = await getGradeList()
    return Array.isArray(found) ? found.map((grade) => ({ value: grade.id, label: grade.name })) : undefined
  })

  /** Says under the number what is wrong with it. */
  function check(): boolean {
    const { companionConf = {}, serverTime = Date.now() } = run() ?? {}
    if (person.checkField('identity')) identity.tip = ageTip(identity.value, companionConf, serverTime)
    return !identity.tip
  }

  return {
    person,
    gradeId,
    grades,
    check,
    complete: computed(() => isFilledIn(person) && gradeId.value !== undefined),
    fields: () => ({
      companionName: name.value,
      companionIdCard: identity.value,
      companionGradeId: gradeId.value ?? '',
    }),
  }
}

export type Child = ReturnType<typeof useChild>
