import { computed, reactive, ref } from 'vue'
import type { ClientConfigField } from '@/apis/records/trainingOrders'
import { uploadInOrder, type UploadableFile } from '@/components/form/media/uploadInOrder'

// The server identifies the fields only by their titles.
export const ID_CARD_TITLE = '身份证'
const PORTRAIT_TITLES = ['一寸照片', '两寸照片']
const isPortrait = ({ title }: ClientConfigField) => PORTRAIT_TITLES.includes(title)
const isShownFirst = (field: ClientConfigField) => isPortrait(field) || field.title === ID_CARD_TITLE

/** Returns the empty field that an error message names: that of a portrait if it is empty, otherwise the first one. */
export const getFieldToReport = (emptyFields: ClientConfigField[]): ClientConfigField | undefined =>
  emptyFields.find(isPortrait) ?? emptyFields[0]

/**
 * Returns the names of the photos that a field consists of. The form shows a tile for each. The identity card needs two
 * photos: the side with the portrait, and the side with the emblem.
 */
const getPhotoNames = ({ title }: ClientConfigField) =>
  title === ID_CARD_TITLE ? [`${title}人像面`, `${title}国徽面`] : [title]

/** The fields for photos. The user picks the photos before the order, and `upload` runs when the order is placed. */
export function usePhotoFields(getFields: () => ClientConfigField[]) {
  /** In the order of the page. */
  const fields = computed(() => [
    ...getFields().filter(isShownFirst),
    ...getFields().filter((field) => !isShownFirst(field)),
  ])
  /** The picked photos by their name, not by their field: the field objects are replaced when the form is reloaded. */
  const photos = reactive(new Map<string, UploadableFile>())
  const isComplete = (field: ClientConfigField) => getPhotoNames(field).every((name) => photos.has(name))

  const areErrorsVisible = ref(false)

  /** Shows an error at each field that lacks a photo, and returns these fields in the order of the page. */
  function validate(): ClientConfigField[] {
    areErrorsVisible.value = true
    return fields.value.filter((field) => !isComplete(field))
  }

  /**
   * Uploads the photos, and returns the fields with the URLs as their values. Call it only after `validate` has returned
   * an empty list.
   */
  async function upload(signal?: AbortSignal): Promise<ClientConfigField[]> {
    const filledFields: ClientConfigField[] = []
    for (const field of fields.value) {
      const files = getPhotoNames(field).map((name) => photos.get(name)!)
      const urls = await uploadInOrder(files, signal)
      // The server expects the two sides of the identity card as a JSON array.
      const value = field.title === ID_CARD_TITLE ? JSON.stringify(urls) : urls[0]
      filledFields.push({ ...field, value })
    }
    return filledFields
  }

  return {
    fields,
    getPhotoNames,
    hasPhotos: () => photos.size > 0,
    getPhoto: (name: string) => photos.get(name),
    /**
     * Stores the photo that a `PhotoTile` emits. Ignores `undefined`, because the user can replace a photo, but not
     * remove it.
     */
    setPhoto(name: string, photo: UploadableFile | undefined) {
      if (photo) photos.set(name, photo)
    },
    validate,
    /** The error below a field. Empty before the first validation, and as soon as the user has picked the photo. */
    getError: (field: ClientConfigField) =>
      areErrorsVisible.value && !isComplete(field) ? `*${field.title}不能为空` : '',
    upload,
  }
}
