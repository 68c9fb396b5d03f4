import { topPage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { releaseLocalFile, type LocalFile } from '@/platform/files'
import { pickImages, type MediaSource } from '@/platform/mediaPicker'
import { uploadAliOss } from '@/services/uploads'
import { withTimeout } from '@/utils/wait'

/** A photo or video that the user has picked on the phone. */
export interface PickedFile extends LocalFile {
  /** The public address. Undefined until the file is uploaded. */
  address?: string
}

const PREPARE_TIMEOUT_MS = 60_000
/** A second tap within this time belongs to a double tap. It must not open another picker over the first. */
const DOUBLE_TAP_MS = 600

/** When the picker was opened. 0 once it is closed. */
let pickerOpenedAt = 0

/**
 * Lets the user pick one photo, and shows a loading overlay while the phone prepares it. Use it where a page takes a
 * single photo, and `usePictures` where it takes several. Returns undefined if the user picks none, if it fails, or if
 * the page was closed meanwhile.
 */
export async function pickPhoto(source: MediaSource, compressed = true): Promise<LocalFile | undefined> {
  // The first tap's call returns the photo. That of the second tap never settles, so its caller does nothing.
  if (Date.now() - pickerOpenedAt < DOUBLE_TAP_MS) return new Promise(() => {})
  pickerOpenedAt = Date.now()
  const page = topPage.value
  try {
    const [pickedPhoto] = await pickImages({ count: 1, source, compressed }).finally(() => {
      pickerOpenedAt = 0
    })
    if (!pickedPhoto) return undefined
    const preparation = withTimeout(
      pickedPhoto.prepare(),
      PREPARE_TIMEOUT_MS,
      new Error('preparing the photo takes too long'),
    )
    const hideOverlay = showLoadingOverlay('处理中...', page?.key)
    const photo = await preparation.finally(hideOverlay)
    if (!page?.view.isClosed) return photo
    releaseLocalFile(photo.path)
  } catch {
    if (!page?.view.isClosed) showPickError()
  }
}

/**
 * Tells the user that picking failed. Returns undefined, so that `.catch(showPickError)` means "nothing was picked".
 */
export function showPickError(): undefined {
  toast('选择失败，请重试')
}

/**
 * Uploads the files one by one, and returns their addresses in the same order. The first failure stops it and is
 * thrown. A retry uploads only the files that don't have an address yet.
 */
export async function uploadInOrder(files: readonly PickedFile[], signal?: AbortSignal): Promise<string[]> {
  const addresses: string[] = []
  for (const file of files) {
    file.address ??= await uploadToDefaultFolder(file, signal)
    addresses.push(file.address)
  }
  return addresses
}

async function uploadToDefaultFolder(file: PickedFile, signal?: AbortSignal): Promise<string> {
  const showsLoadingOverlay = true
  const folder = undefined
  const { data: address } = await uploadAliOss(file, showsLoadingOverlay, folder, signal)
  return address
}
