import { computed, reactive } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import type { Sex } from '@/components/form/choices'
import type { Person } from '@/components/form/person/usePerson'

/** The server's codes for the sexes in these fields. */
const SEX_CODES = { 男: 1, 女: 2 }

/**
 * Fields for sex and birth date. Both are read from the person's identity number. If that isn't possible, the user
 * enters them.
 */
export function useDerivedFields(
  getFields: () => ClientConfigField[],
  getPerson: () => Pick<Person, 'identityDetails' | 'hasUnreadableIdentity'>,
) {
  const isEnteredByUser = computed(() => getPerson().hasUnreadableIdentity())
  const userEntries = reactive<{ sex?: Sex; birthDate: string }>({ birthDate: '' })

  /** `text` is shown in the form, `value` is sent to the server. */
  const entries = computed(() => {
    const details = isEnteredByUser.value ? userEntries : getPerson().identityDetails.value
    const { sex, birthDate } = details ?? {}
    return getFields().map((field) => {
      if (field.type === 'sex') return { field, text: sex, value: sex && SEX_CODES[sex] }
      if (field.type === 'birthday') return { field, text: birthDate, value: birthDate }
      return { field }
    })
  })

  return {
    entries,
    isEnteredByUser,
    userEntries,
    /** Returns the first field that the user still has to fill in. */
    findMissing: () => entries.value.find(({ value }) => !value)?.field,
  }
}
