import { topPage, type Page } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { releaseLocalFile, type LocalFile } from '@/platform/files'
import { pickImages, type MediaSource, type PickedMedia } from '@/platform/mediaPicker'
import { withTimeout } from '@/utils/wait'

const PREPARE_TIMEOUT_MS = 60_000

/** A second tap within this time belongs to a double tap. It must not open another picker over the first. */
const DOUBLE_TAP_MS = 600

/**
 * When the picker was opened, or 0 if it is closed. Some phones never report that the user has closed the picker, so
 * after `DOUBLE_TAP_MS` it may open again anyway.
 */
let pickerOpenedAt = 0

/**
 * Lets the user pick one photo, and shows a loading overlay while the phone prepares it. Use it where a page takes a
 * single photo, and `usePictures` where it takes several.
 *
 * Returns undefined if the user picks none, if the phone can't prepare the photo, or if the page was closed meanwhile.
 * After a double tap, only the first call returns. The second one never settles: with a result, its caller would act as
 * if the picker were closed, although the first call has it open.
 */
export async function pickPhoto(
  source: MediaSource,
  { compressed = true }: { compressed?: boolean } = {},
): Promise<LocalFile | undefined> {
  const isDoubleTap = Date.now() - pickerOpenedAt < DOUBLE_TAP_MS
  if (isDoubleTap) return new Promise(() => {})

  const page = topPage.value
  const isPageClosed = () => page?.view.isClosed ?? false
  try {
    const pickedPhoto = await openPicker(source, compressed)
    if (!pickedPhoto) return undefined
    const photo = await prepareWithOverlay(pickedPhoto, page)
    if (!isPageClosed()) return photo
    releaseLocalFile(photo.path)
    return undefined
  } catch {
    if (!isPageClosed()) showPickError()
    return undefined
  }
}

async function openPicker(source: MediaSource, compressed: boolean): Promise<PickedMedia | undefined> {
  pickerOpenedAt = Date.now()
  try {
    const [pickedPhoto] = await pickImages({ count: 1, source, compressed })
    return pickedPhoto
  } finally {
    pickerOpenedAt = 0
  }
}

async function prepareWithOverlay(pickedPhoto: PickedMedia, page?: Page): Promise<LocalFile> {
  const hideOverlay = showLoadingOverlay('处理中...', page?.key)
  const timeoutError = new Error('Preparing the photo took too long')
  return withTimeout(pickedPhoto.prepare(), PREPARE_TIMEOUT_MS, timeoutError).finally(hideOverlay)
}

/** Tells the user that picking a photo or video has failed. All pickers use this message. */
export const showPickError = () => toast('选择失败，请重试')
