import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { storage } from '@/platform/storage'

/** Storage key for the address of the last poster. The phone keeps one poster at a time. */
const POSTER_KEY = 'shareAnnualImgUrl'

/**
 * Stores a poster as a file, which other apps need for sharing, and returns the file's path. Deletes the last poster.
 */
export async function storePoster(png: string): Promise<string> {
  const path = await base64ToFile(png, `poster-${Date.now()}.png`)
  storePosterAddress(path)
  return path
}

/** Remembers the address of a poster that is a file already, and deletes the last poster. */
export function storePosterAddress(address: string) {
  clearPoster()
  storage.set(POSTER_KEY, address)
}

export function clearPoster() {
  const path = storage.get<string>(POSTER_KEY)
  if (path) releaseLocalFile(path)
  storage.remove(POSTER_KEY)
}
