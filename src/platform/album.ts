import { callPhone, isPackagedApp } from './bridge'
import { showDialog } from './feedback'
import { readFile } from './files'
import { runtimeStorage } from './storage'
import { isIos } from './system'

/** Saving pictures to the phone's photo album. */

declare module './bridge' {
  interface BridgeCalls {
    saveToAlbum(path: string): void
    /** iOS only: whether the user lets the app add photos. */
    albumAccess(): AlbumAccess
  }
}
type AlbumAccess = 'authorized' | 'denied' | 'undecided'

const MOCK_ACCESS_KEY = 'albumAccess'
const FILE_EXTENSIONS: Record<string, string> = { 'image/jpeg': 'jpg', 'image/svg+xml': 'svg' }

/** Rejects when the picture couldn't be saved. A browser downloads it instead, under the given name. */
export async function saveToAlbum(path: string, name = 'Velmora'): Promise<void> {
  if (isPackagedApp()) return callPhone('saveToAlbum', path)
  if (isIos()) await mockIosAlbumPrompt()
  const file = await readFile(path)
  const extension = FILE_EXTENSIONS[file.type] ?? file.type.split('/')[1] ?? 'png'
  const href = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href, download: `${name}.${extension}` }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
}

/**
 * Whether an iOS user has denied access to the album. iOS asks for it only once, when the app first saves a picture.
 */
export async function isAlbumAccessDenied(): Promise<boolean> {
  const access = isPackagedApp() ? await callPhone('albumAccess') : runtimeStorage.get<AlbumAccess>(MOCK_ACCESS_KEY)
  return access === 'denied'
}

async function mockIosAlbumPrompt() {
  if (!runtimeStorage.get(MOCK_ACCESS_KEY)) {
    const { confirmed } = await showDialog({
      text: '“Velmora”想添加到你的照片',
      confirmText: '允许',
      cancelText: '不允许',
      showCancel: true,
    })
    runtimeStorage.set(MOCK_ACCESS_KEY, confirmed ? 'authorized' : 'denied')
  }
  if (await isAlbumAccessDenied()) throw new Error('The user denied access to the album.')
}
