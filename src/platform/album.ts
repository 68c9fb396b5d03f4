/** Saving pictures to the phone's photo album. */

import { callNative, isPackagedApp } from './bridge'
import { showDialog } from './feedback'
import { readFile } from './files'
import { platformStorage } from './storage'
import { isIos } from './system'

type AlbumAccess = 'authorized' | 'denied' | 'undecided'

declare module './bridge' {
  interface BridgeCalls {
    saveToAlbum(path: string): void
    /** iOS only: whether the user lets the app add photos. */
    albumAccess(): AlbumAccess
  }
}

/**
 * Saves a picture to the phone's album. In a browser, downloads it as a file called `name`. Rejects if that fails, or
 * if the user denies access to the album.
 */
export async function saveToAlbum(path: string, name = 'Velmora'): Promise<void> {
  if (isPackagedApp()) return callNative('saveToAlbum', path)
  if (isIos()) await requireMockAlbumAccess() // Simulates the prompt that the packaged app causes on iOS.
  return downloadPicture(path, name)
}

/**
 * Whether the user has denied access to the album, on iOS. It asks once, when the app first saves a picture. Later,
 * users can allow access in the phone's settings.
 */
export async function isAlbumAccessDenied(): Promise<boolean> {
  const access = isPackagedApp() ? await callNative('albumAccess') : getMockAlbumAccess()
  return access === 'denied'
}

/** The file extensions that differ from the name in the MIME type. */
const FILE_EXTENSIONS: Record<string, string> = { jpeg: 'jpg', 'svg+xml': 'svg' }

async function downloadPicture(path: string, name: string) {
  const file = await readFile(path)
  // The type is "image/png", for example. A picture without a type counts as a PNG.
  const format = file.type.split('/')[1] ?? 'png'
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = `${name}.${FILE_EXTENSIONS[format] ?? format}`
  link.click()
  // The browser may still be reading the file after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

// The mock of the prompt that iOS shows

const MOCK_ACCESS_KEY = 'albumAccess'
const getMockAlbumAccess = () => platformStorage.get<AlbumAccess>(MOCK_ACCESS_KEY)
export const setMockAlbumAccess = (access: AlbumAccess) => platformStorage.set(MOCK_ACCESS_KEY, access)

/** Asks the user for access, unless they have already answered. Rejects if they deny it, or have denied it earlier. */
async function requireMockAlbumAccess() {
  const access = getMockAlbumAccess() ?? (await askForMockAlbumAccess())
  if (access === 'denied') throw new Error('The user denied access to the album.')
}

async function askForMockAlbumAccess(): Promise<AlbumAccess> {
  const { confirmed } = await showDialog({
    text: '“Velmora”想添加到你的照片',
    confirmText: '允许',
    cancelText: '不允许',
    showCancel: true,
  })
  const access = confirmed ? 'authorized' : 'denied'
  setMockAlbumAccess(access)
  return access
}
