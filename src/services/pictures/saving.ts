import { isAlbumAccessDenied, saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { isIos } from '@/platform/system'
import { offerSettings, PERMISSION_RESULT, requestPermission } from '@/store/permissions'

/** `denied`: the user doesn't let the app use the album. `invalid`: the picture is damaged or there is none. */
type SaveResult = 'saved' | 'failed' | 'denied' | 'invalid'

/** The permission to use the album. `requestPermission` expects Android's name for it on iOS, too. */
const ALBUM_PERMISSION = 'READ_EXTERNAL_STORAGE'

const ICON_TOAST_MS = 2000

/**
 * Saves a picture to the phone's album, after asking for the permission if necessary. `picture` is a file's path, a web
 * address or a `data:` address. Never rejects.
 *
 * Returns the result, and shows the toast that `messages` contains for it, if any. With `showIcon`, the toast has a
 * tick or a cross above its text.
 */
export async function savePicture(
  picture: string,
  messages: Partial<Record<SaveResult, string>> = {},
  { showIcon = false } = {},
): Promise<SaveResult> {
  const result = await requestPermissionAndSave(picture).catch((): SaveResult => 'failed')
  const text = messages[result]
  if (!text) return result
  if (showIcon) toast(text, ICON_TOAST_MS, result === 'saved' ? 'success' : 'error')
  else toast(text)
  return result
}

async function requestPermissionAndSave(picture: string): Promise<SaveResult> {
  if (!(await requestAlbumPermission())) return 'denied'
  if (!picture) return 'invalid'
  const imageType = /^data:image\/(\w+)/.exec(picture)?.[1]
  if (!imageType) return saveFile(picture)

  // The album only accepts files.
  const temporaryFile = await base64ToFile(picture, `picture-${Date.now()}.${imageType}`).catch(() => undefined)
  if (!temporaryFile) return 'invalid'
  try {
    return await saveFile(temporaryFile)
  } finally {
    releaseLocalFile(temporaryFile)
  }
}

/** `path` may also be a web address. */
async function saveFile(path: string): Promise<SaveResult> {
  try {
    await saveToAlbum(path)
    return 'saved'
  } catch {
    const isDenied = isIos() && (await isAlbumAccessDenied())
    if (!isDenied) return 'failed'
    void offerSettings(ALBUM_PERMISSION)
    return 'denied'
  }
}

/** Android asks the user here. iOS asks only when the picture is saved, so on iOS this always returns true. */
async function requestAlbumPermission(): Promise<boolean> {
  const result = await requestPermission(ALBUM_PERMISSION)
  // If the permission is denied permanently, `requestPermission` has already offered the settings.
  if (result === PERMISSION_RESULT.DENIED) void offerSettings(ALBUM_PERMISSION)
  return result === PERMISSION_RESULT.GRANTED
}
