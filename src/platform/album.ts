import { bridge } from './bridge'
import { dialog } from './feedback'
import { readFile } from './files'
import { runtimeStorage } from './storage'
import { isIos } from './system'

declare module './bridge' {
  interface BridgeCalls {
    saveToAlbum: { send: string }
    /** iOS: the app's entry for photos in the system's privacy settings. */
    albumAccess: { answer: 'authorized' | 'denied' | 'undecided' }
  }
}

const ACCESS = 'albumAccess'
const ENDINGS: Record<string, string> = { 'image/jpeg': 'jpg', 'image/svg+xml': 'svg' }

/** Puts a picture into the phone's album; a browser downloads it under this name. Fails when that wasn't possible. */
export async function saveToAlbum(path: string, name = 'Velmora'): Promise<void> {
  if (bridge()) return bridge()!.call('saveToAlbum', path)
  if (isIos()) await askAsIos()
  const file = await readFile(path)
  const href = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), {
    href,
    download: `${name}.${ENDINGS[file.type] ?? file.type.split('/')[1] ?? 'png'}`,
  }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
}

/** iOS: whether the member has shut the app out of the photo library. The system asks by itself, once, at the first saving. */
export async function albumDenied(): Promise<boolean> {
  const access = bridge() ? await bridge()!.call('albumAccess', undefined) : runtimeStorage.get<string>(ACCESS)
  return access === 'denied'
}

/** The browser's stand-in for that question. */
async function askAsIos() {
  if (!runtimeStorage.get(ACCESS)) {
    const { confirmed } = await dialog({
      text: '“Velmora”想添加到你的照片',
      confirmText: '允许',
      cancelText: '不允许',
      showCancel: true,
    })
    runtimeStorage.set(ACCESS, confirmed ? 'authorized' : 'denied')
  }
  if (await albumDenied()) throw new Error('denied')
}
