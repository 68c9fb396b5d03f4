import { computed, reactive, ref } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import { uploadInOrder, type PickedFile } from '@/components/form/media/picked'

export const ID_CARD = '身份证'
const STANDARD_PHOTOS = ['一寸照片', '两寸照片', ID_CARD]
const isStandard = ({ title }: ClientConfigField) => STANDARD_PHOTOS.includes(title)

/** Chooses the missing photo that the user is told about first: a standard photo rather than the identity card. */
export function pickPhotoToReport(missingPhotos: ClientConfigField[]): ClientConfigField | undefined {
  const standardPhoto = missingPhotos.find((field) => isStandard(field) && field.title !== ID_CARD)
  return standardPhoto ?? missingPhotos[0]
}

/** Fields for one photo each. The identity card needs two: the side with the portrait and the one with the emblem. */
export function usePhotoFields(getFields: () => ClientConfigField[]) {
  /** In the order of the page: the standard photos come first. */
  const fields = computed(() => [
    ...getFields().filter(isStandard),
    ...getFields().filter((field) => !isStandard(field)),
  ])
  /** The picked photos by slot name, not by field: the field objects are replaced when the form is reloaded. */
  const photos = reactive(new Map<string, PickedFile>())
  /** Returns the names of the photos that a field consists of. The form shows a tile for each. */
  const getSlots = ({ title }: ClientConfigField) =>
    title === ID_CARD ? [`${title}人像面`, `${title}国徽面`] : [title]
  const isComplete = (field: ClientConfigField) => getSlots(field).every((slot) => photos.has(slot))

  const areErrorsVisible = ref(false)

  return {
    fields,
    getSlots,
    hasPhotos: () => photos.size > 0,
    getPhoto: (slot: string) => photos.get(slot),
    /** For the model of a `PhotoTile`. Its user can replace a photo, but not remove it. */
    setPhoto(slot: string, photo: PickedFile | undefined) {
      if (photo) photos.set(slot, photo)
    },
    /** Shows an error at each field that lacks a photo, and returns these fields in the order of the page. */
    showErrors(): ClientConfigField[] {
      areErrorsVisible.value = true
      return fields.value.filter((field) => !isComplete(field))
    },
    /** Empty as soon as the photo is there. */
    getError: (field: ClientConfigField) =>
      areErrorsVisible.value && !isComplete(field) ? `*${field.title}不能为空` : '',
    /** Uploads the photos, and returns the fields with the addresses of their photos. None may be missing. */
    async upload(signal?: AbortSignal): Promise<ClientConfigField[]> {
      const filledFields: ClientConfigField[] = []
      for (const field of fields.value) {
        const files = getSlots(field).map((slot) => photos.get(slot)!)
        const addresses = await uploadInOrder(files, signal)
        filledFields.push({ ...field, value: field.title === ID_CARD ? JSON.stringify(addresses) : addresses[0] })
      }
      return filledFields
    },
  }
}
