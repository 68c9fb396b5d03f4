import { computed } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import type { Person } from '@/components/form/person/usePerson'
import { useDerivedFields } from './useDerivedFields'
import { usePhotoFields } from './usePhotoFields'

const STATUS_IN_USE = 1
/** The titles of the fields for sex and birth date. Their values are derived from the person's identity number. */
const DERIVED_TITLES = ['性别', '出生日期']

export type ClientFields = ReturnType<typeof useClientFields>

/**
 * The additional fields that the organizers of an exam or training have configured for their form: photos, and the sex
 * and birth date of the person. `ClientPhotos` and `DerivedRows` show them. The server calls the organizers its
 * clients.
 */
export function useClientFields(
  getConfiguredFields: () => ClientConfigField[] | undefined,
  getPerson: () => Pick<Person, 'identityDetails' | 'hasUnreadableIdentity'>,
) {
  const fieldsInUse = computed(() => (getConfiguredFields() ?? []).filter(({ status }) => status === STATUS_IN_USE))
  const isPhoto = ({ type }: ClientConfigField) => type === 'image'
  const isDerived = ({ title }: ClientConfigField) => DERIVED_TITLES.includes(title)
  const photos = usePhotoFields(() => fieldsInUse.value.filter(isPhoto))
  const derived = useDerivedFields(
    () => fieldsInUse.value.filter((field) => isDerived(field) && !isPhoto(field)),
    getPerson,
  )

  return {
    photos,
    derived,
    /** Uploads the photos, and returns all fields with their values as the JSON string that an order contains. */
    async uploadAndSerialize(signal?: AbortSignal): Promise<string> {
      const derivedFields = derived.entries.value.map(({ field, value }): ClientConfigField => ({ ...field, value }))
      return JSON.stringify([...derivedFields, ...(await photos.upload(signal))])
    },
  }
}
