import { isAlbumAccessDenied, saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { isIos } from '@/platform/system'
import { offerSettings, PERMISSION, requestPermissions } from '@/store/permissions'

/** `denied`: the user doesn't let the app use the album. `invalid`: the picture is damaged or there is none. */
type SaveResult = 'saved' | 'failed' | 'denied' | 'invalid'

/** The text of the toast for each result. */
interface SaveMessages extends Partial<Record<SaveResult, string>> {
  /** Shows a tick or a cross above the text. */
  icons?: boolean
}

const ICON_TOAST_MS = 2000

/**
 * Saves a picture to the phone's album, after asking for the permission if necessary. `picture` is a file's path, a web
 * address or a `data:` address. Never rejects: shows the toast for the result, and returns the result.
 */
export async function savePicture(picture: string, messages: SaveMessages = {}): Promise<SaveResult> {
  const result = await save(picture).catch((): SaveResult => 'failed')
  const text = messages[result] ?? ''
  if (messages.icons) toast(text, ICON_TOAST_MS, result === 'saved' ? 'success' : 'error')
  else toast(text)
  return result
}

async function save(picture: string): Promise<SaveResult> {
  if (!(await requestAlbumPermission())) return 'denied'
  const dataType = /^data:image\/(\w+)/.exec(picture)?.[1]
  const path = dataType ? await base64ToFile(picture, `picture-${Date.now()}.${dataType}`).catch(() => '') : picture
  if (!path) return 'invalid'
  try {
    await saveToAlbum(path)
    return 'saved'
  } catch (error) {
    if (!isIos() || !(await isAlbumAccessDenied())) throw error
    void offerSettings('READ_EXTERNAL_STORAGE')
    return 'denied'
  } finally {
    const isTemporaryFile = Boolean(dataType)
    if (isTemporaryFile) releaseLocalFile(path)
  }
}

/** Only Android asks the user now. iOS asks when the picture is saved, so there this function always returns true. */
async function requestAlbumPermission(): Promise<boolean> {
  const result = await requestPermissions('READ_EXTERNAL_STORAGE')
  // If the permission is denied permanently, `requestPermissions` has already offered the settings.
  if (result === PERMISSION.DENIED) void offerSettings('READ_EXTERNAL_STORAGE')
  return result === PERMISSION.GRANTED
}
