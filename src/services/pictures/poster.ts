import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { storage } from '@/platform/storage'

/** The address of the last poster. Each new poster replaces it, so that the phone stores only one. */
const POSTER_KEY = 'shareAnnualImgUrl'

/** Stores a poster as a file, since other apps only accept files, and returns the file's path. */
export async function storePoster(png: string): Promise<string> {
  const path = await base64ToFile(png, `poster-${Date.now()}.png`)
  storePosterAddress(path)
  return path
}

/** Stores the address of a poster that is a file already, and deletes the previous poster. */
export function storePosterAddress(address: string) {
  clearPoster()
  storage.set(POSTER_KEY, address)
}

export function clearPoster() {
  const path = storage.get<string>(POSTER_KEY)
  if (path) releaseLocalFile(path)
  storage.remove(POSTER_KEY)
}
