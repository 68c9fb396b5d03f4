import { base64ToFile, releaseFile } from '@/platform/files'
import { storage } from '@/platform/storage'

const LAST_POSTER = 'shareAnnualImgUrl'

/** Makes a file of a poster, as other apps need it, and answers its path. It takes the place of the poster before. */
export async function keepPoster(png: string): Promise<string> {
  const path = await base64ToFile(png, `poster-${Date.now()}.png`)
  keepPosterAt(path)
  return path
}

/** The same for a poster that has its address already. */
export function keepPosterAt(address: string) {
  dropPoster()
  storage.set(LAST_POSTER, address)
}

export function dropPoster() {
  const path = storage.get<string>(LAST_POSTER)
  if (path) releaseFile(path)
  storage.remove(LAST_POSTER)
}
