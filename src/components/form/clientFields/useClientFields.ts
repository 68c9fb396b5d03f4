import { computed, reactive, ref } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import type { Sex } from '@/components/form/choices'
import { uploadInOrder, type PickedFile } from '@/components/form/media/picked'
import type { Person } from '@/components/form/person/usePerson'

const STATUS_IN_USE = 1
export const ID_CARD = '身份证'
/** Fields whose values follow from the identity number. */
const DERIVED_TITLES = ['性别', '出生日期']
const STANDARD_TITLES = [...DERIVED_TITLES, '一寸照片', '两寸照片', ID_CARD]
const isStandard = ({ title }: ClientConfigField) => STANDARD_TITLES.includes(title)
const SEX_CODES = { 男: 1, 女: 2 }

export type ClientFields = ReturnType<typeof useClientFields>

/**
 * The additional fields that the organisers of an exam or training have configured for their form: photos, and the sex and
 * birth date of the person. `DerivedRows` and `ClientPhotos` show them.
 */
export function useClientFields(
  configuredFields: () => ClientConfigField[] | undefined,
  person: () => Pick<Person, 'identityDetails' | 'hasUnreadableIdentity'>,
) {
  const fieldsInUse = computed(() => (configuredFields() ?? []).filter(({ status }) => status === STATUS_IN_USE))

  /** Whether the user has to enter sex and birth date, since they can't be read from the identity number. */
  const isEnteredByUser = computed(() => person().hasUnreadableIdentity())
  const userEntries = reactive<{ sex?: Sex; birthDate: string }>({ birthDate: '' })
  /** Sex and birth date: `text` is shown in the form, `value` is sent to the server. */
  const derivedFields = computed(() =>
    fieldsInUse.value
      .filter(({ type, title }) => type !== 'image' && DERIVED_TITLES.includes(title))
      .map((field) => {
        const details = isEnteredByUser.value ? userEntries : person().identityDetails.value
        const { sex, birthDate } = details ?? {}
        if (field.type === 'sex') return { field, text: sex, value: sex && SEX_CODES[sex] }
        if (field.type === 'birthday') return { field, text: birthDate, value: birthDate }
        return { field }
      }),
  )

  /** In the order in which the page shows them: the standard ones first. */
  const photoFields = computed(() => {
    const all = fieldsInUse.value.filter(({ type }) => type === 'image')
    return [...all.filter(isStandard), ...all.filter((field) => !isStandard(field))]
  })
  /** The picked photos by slot name, not by field: the field objects are replaced when the form is reloaded. */
  const photos = reactive(new Map<string, PickedFile>())
  /** The names of a field's photos. The identity card has two: the side with the portrait and the one with the emblem. */
  const getPhotoSlots = ({ title }: ClientConfigField) =>
    title === ID_CARD ? [`${title}人像面`, `${title}国徽面`] : [title]
  const isComplete = (field: ClientConfigField) => getPhotoSlots(field).every((slot) => photos.has(slot))

  const areErrorsVisible = ref(false)
  /** Shows an error at each field that lacks a photo, and returns these fields in the order of the page. */
  function markMissingPhotos() {
    areErrorsVisible.value = true
    return photoFields.value.filter((field) => !isComplete(field))
  }

  /** Uploads the photos, and returns all fields with their values as the JSON text that an order contains. */
  async function uploadAndSerialize(signal?: AbortSignal): Promise<string> {
    const filledFields = derivedFields.value.map(({ field, value }): ClientConfigField => ({ ...field, value }))
    for (const field of photoFields.value) {
      const files = getPhotoSlots(field).map((slot) => photos.get(slot)!)
      const addresses = await uploadInOrder(files, signal)
      filledFields.push({ ...field, value: field.title === ID_CARD ? JSON.stringify(addresses) : addresses[0] })
    }
    return JSON.stringify(filledFields)
  }

  return {
    derivedFields,
    isEnteredByUser,
    userEntries,
    photoFields,
    getPhotoSlots,
    hasPhotos: () => photos.size > 0,
    getPhoto: (slot: string) => photos.get(slot),
    setPhoto(slot: string, photo: PickedFile | undefined) {
      if (photo) photos.set(slot, photo)
    },
    findMissingDerivedField: () => derivedFields.value.find(({ value }) => !value)?.field,
    markMissingPhotos,
    /** Like `markMissingPhotos`, but returns only the field that the user should be told about first. */
    findMissingPhoto: () =>
      markMissingPhotos().sort((a, b) => getReportingRank(a) - getReportingRank(b))[0] as ClientConfigField | undefined,
    /** Empty as soon as the photo is there. */
    getError: (field: ClientConfigField) =>
      areErrorsVisible.value && !isComplete(field) ? `*${field.title}不能为空` : '',
    uploadAndSerialize,
  }
}

/** Missing photos are reported in this order: the standard ones, the identity card, the others. */
function getReportingRank(field: ClientConfigField) {
  if (field.title === ID_CARD) return 1
  return isStandard(field) ? 0 : 2
}
