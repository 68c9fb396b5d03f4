import { computed, reactive } from 'vue'
import type { ClientConfigField } from '@/apis/records/trainingOrders'
import type { Sex } from '@/components/form/choices'
import type { Person } from '@/components/form/person/usePerson'

/** The server's codes for the sexes in these fields. */
const SEX_CODES = { 男: 1, 女: 2 }

/**
 * The fields for sex and birth date. Both are read from the person's identity number. If that isn't possible, for
 * example with a passport, the user enters them.
 */
export function useDerivedFields(
  getFields: () => ClientConfigField[],
  getPerson: () => Pick<Person, 'identityDetails' | 'hasUnreadableIdentity'>,
) {
  const isEnteredByUser = computed(() => getPerson().hasUnreadableIdentity())
  const enteredValues = reactive<{ sex?: Sex; birthDate: string }>({ birthDate: '' })

  /** Each field with the `text` that the form shows, and the `value` that is sent to the server. */
  const fieldValues = computed(() => {
    const details = isEnteredByUser.value ? enteredValues : getPerson().identityDetails.value
    const { sex, birthDate } = details ?? {}
    return getFields().map((field) => {
      if (field.type === 'sex') return { field, text: sex, value: sex && SEX_CODES[sex] }
      if (field.type === 'birthday') return { field, text: birthDate, value: birthDate }
      return { field }
    })
  })

  return {
    fieldValues,
    isEnteredByUser,
    enteredValues,
    /** Returns the first field that the user still has to fill in. */
    findMissing: () => fieldValues.value.find(({ value }) => !value)?.field,
  }
}
