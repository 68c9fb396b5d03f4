import { computed, reactive, ref } from 'vue'
import type { ClientConfigField } from '@/apis/records/training'
import { uploadInOrder, type UploadableFile } from '@/components/form/media/uploadInOrder'

export const ID_CARD = '身份证'
const PORTRAITS = ['一寸照片', '两寸照片']
const isPortrait = ({ title }: ClientConfigField) => PORTRAITS.includes(title)
const isStandardPhoto = (field: ClientConfigField) => isPortrait(field) || field.title === ID_CARD

/** Returns the missing photo that an error message names: a portrait if one is missing, otherwise the first photo. */
export const pickPhotoToReport = (missingPhotos: ClientConfigField[]): ClientConfigField | undefined =>
  missingPhotos.find(isPortrait) ?? missingPhotos[0]

/**
 * Returns the names of the photos that a field consists of. The form shows a tile for each. The identity card needs two
 * photos: the side with the portrait, and the side with the emblem.
 */
const getPhotoNames = ({ title }: ClientConfigField) =>
  title === ID_CARD ? [`${title}人像面`, `${title}国徽面`] : [title]

/** The fields for photos. The user picks the photos before the order, and `upload` runs when the order is placed. */
export function usePhotoFields(getFields: () => ClientConfigField[]) {
  /** In the order of the page: the standard photos come first. */
  const fields = computed(() => [
    ...getFields().filter(isStandardPhoto),
    ...getFields().filter((field) => !isStandardPhoto(field)),
  ])
  /** The picked photos by their name, not by their field: the field objects are replaced when the form is reloaded. */
  const photos = reactive(new Map<string, UploadableFile>())
  const isComplete = (field: ClientConfigField) => getPhotoNames(field).every((name) => photos.has(name))

  const areErrorsVisible = ref(false)

  return {
    fields,
    getPhotoNames,
    hasPhotos: () => photos.size > 0,
    getPhoto: (name: string) => photos.get(name),
    /** For the model of a `PhotoTile`, in which the user can replace a photo, but not remove it. */
    setPhoto(name: string, photo: UploadableFile | undefined) {
      if (photo) photos.set(name, photo)
    },
    /** Shows an error at each field that lacks a photo, and returns these fields in the order of the page. */
    validate(): ClientConfigField[] {
      areErrorsVisible.value = true
      return fields.value.filter((field) => !isComplete(field))
    },
    /** Empty before the first validation, and as soon as the user has picked the photo. */
    getError: (field: ClientConfigField) =>
      areErrorsVisible.value && !isComplete(field) ? `*${field.title}不能为空` : '',
    /**
     * Uploads the photos, and returns the fields with the URLs as their values. Requires that `validate` found none.
     */
    async upload(signal?: AbortSignal): Promise<ClientConfigField[]> {
      const filledFields: ClientConfigField[] = []
      for (const field of fields.value) {
        const files = getPhotoNames(field).map((name) => photos.get(name)!)
        const urls = await uploadInOrder(files, signal)
        // The server expects the two sides of the identity card as a JSON array.
        const value = field.title === ID_CARD ? JSON.stringify(urls) : urls[0]
        filledFields.push({ ...field, value })
      }
      return filledFields
    },
  }
}
