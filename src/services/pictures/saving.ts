import { albumDenied, saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseFile } from '@/platform/files'
import { isIos } from '@/platform/system'
import { offerSettings, requestPermissions } from '@/store/permissions'

/** `refused`: the member didn't let the app into the album. `unwritten`: the picture couldn't be made a file. */
type Saving = 'saved' | 'failed' | 'refused' | 'unwritten'

interface SavingWords extends Partial<Record<Saving, string>> {
  /** With a tick or a cross, and for longer. */
  icons?: boolean
}

const ICON_TOAST_MS = 2000

/** Android wants this question first; iOS asks by itself. */
async function mayUseAlbum(): Promise<boolean> {
  const answer = await requestPermissions('READ_EXTERNAL_STORAGE')
  // After a refusal for good the way to the settings is on screen already.
  if (answer === 0) void offerSettings('READ_EXTERNAL_STORAGE')
  return answer === 1
}

async function save(picture: string): Promise<Saving> {
  if (!(await mayUseAlbum())) return 'refused'
  const kind = /^data:image\/(\w+)/.exec(picture)?.[1]
  const path = kind ? await base64ToFile(picture, `picture-${Date.now()}.${kind}`).catch(() => '') : picture
  if (!path) return 'unwritten'
  try {
    await saveToAlbum(path)
    return 'saved'
  } catch (error) {
    if (!isIos() || !(await albumDenied())) throw error
    void offerSettings('READ_EXTERNAL_STORAGE')
    return 'refused'
  } finally {
    if (kind) releaseFile(path)
  }
}

/**
 * The one way into the album, with the permission's dialogs. Takes a file's path, a picture's address or a `data:`
 * address, and never fails: it answers how it ended, and toasts the page's words for that, if there are any.
 */
export async function savePicture(picture: string, words: SavingWords = {}): Promise<Saving> {
  const ending = await save(picture).catch((): Saving => 'failed')
  const text = words[ending] ?? ''
  if (words.icons) toast(text, ICON_TOAST_MS, ending === 'saved' ? 'success' : 'error')
  else toast(text)
  return ending
}
