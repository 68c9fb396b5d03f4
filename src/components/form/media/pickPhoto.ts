import { topPage, type Page } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { releaseLocalFile, type LocalFile } from '@/platform/files'
import { pickImages, type MediaSource, type PickedMedia } from '@/platform/mediaPicker'
import { withTimeout } from '@/utils/wait'

const PREPARE_TIMEOUT_MS = 60_000
/** A second tap within this time belongs to a double tap. It must not open another picker over the first. */
const DOUBLE_TAP_MS = 600

/**
 * When the picker was opened. 0 once it is closed. This isn't a boolean, because some phones never report that the user
 * has closed the picker, which could then never be opened again.
 */
let pickerOpenedAt = 0

/**
 * Lets the user pick one photo, and shows a loading overlay while the phone prepares it. Use it where a page takes a
 * single photo, and `usePictures` where it takes several.
 *
 * Returns undefined if the user picks none, if the phone can't prepare the photo, or if the page was closed meanwhile.
 * After a double tap, only the first call returns. The second one never settles, so that its caller does nothing.
 */
export async function pickPhoto(
  source: MediaSource,
  { compressed = true }: { compressed?: boolean } = {},
): Promise<LocalFile | undefined> {
  const isDoubleTap = Date.now() - pickerOpenedAt < DOUBLE_TAP_MS
  if (isDoubleTap) return new Promise(() => {})
  pickerOpenedAt = Date.now()
  const page = topPage.value
  try {
    const [pickedPhoto] = await pickImages({ count: 1, source, compressed }).finally(() => {
      pickerOpenedAt = 0
    })
    if (!pickedPhoto) return undefined
    const photo = await prepareWithOverlay(pickedPhoto, page)
    if (!page?.view.isClosed) return photo
    releaseLocalFile(photo.path)
  } catch {
    if (!page?.view.isClosed) showPickError()
  }
  return undefined
}

async function prepareWithOverlay(pickedPhoto: PickedMedia, page?: Page): Promise<LocalFile> {
  const hideOverlay = showLoadingOverlay('处理中...', page?.key)
  const timeoutError = new Error('Preparing the photo took too long')
  return withTimeout(pickedPhoto.prepare(), PREPARE_TIMEOUT_MS, timeoutError).finally(hideOverlay)
}

export const showPickError = () => toast('选择失败，请重试')
