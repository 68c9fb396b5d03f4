import { computed } from 'vue'
import type { ClientConfigField } from '@/apis/records/trainingOrders'
import type { Person } from '@/components/form/person/usePerson'
import { toList } from '@/utils/lists'
import { useDerivedFields } from './useDerivedFields'
import { usePhotoFields } from './usePhotoFields'

const STATUS_ENABLED = 1

const isPhoto = ({ type }: ClientConfigField) => type === 'image'

/** The fields for sex and birth date. Both can be read from the person's identity number. */
const DERIVED_TITLES = ['性别', '出生日期']
const isDerived = (field: ClientConfigField) => !isPhoto(field) && DERIVED_TITLES.includes(field.title)

export type OrganizerFields = ReturnType<typeof useOrganizerFields>

/**
 * The additional fields that the organizers of an exam or training have configured for their form: photos, and the sex
 * and birth date of the person. `PhotoRows` and `DerivedRows` show them. Fields of other kinds are neither shown nor
 * sent. The server calls the organizers its clients, hence `ClientConfigField`.
 */
export function useOrganizerFields(
  getConfiguredFields: () => ClientConfigField[] | undefined,
  getPerson: () => Pick<Person, 'identityDetails' | 'hasUnreadableIdentity'>,
) {
  const enabledFields = computed(() => toList(getConfiguredFields()).filter(({ status }) => status === STATUS_ENABLED))
  const photos = usePhotoFields(() => enabledFields.value.filter(isPhoto))
  const derived = useDerivedFields(() => enabledFields.value.filter(isDerived), getPerson)

  return {
    photos,
    derived,
    /**
     * Uploads the photos, and returns all fields with their values as JSON, which is how an order contains them. Call it
     * only after `photos.validate` has returned an empty list.
     */
    async uploadAndSerialize(signal?: AbortSignal): Promise<string> {
      const derivedFields = derived.fieldValues.value.map(({ field, value }): ClientConfigField => ({
        ...field,
        value,
      }))
      const photoFields = await photos.upload(signal)
      return JSON.stringify([...derivedFields, ...photoFields])
    },
  }
}
