import { bridge } from './bridge'
import { dialog } from './feedback'
import { readFile } from './files'
import { pickImages } from './mediaPicker'
import { runtimeStorage } from './storage'

declare module './bridge' {
  interface BridgeCalls {
    saveToAlbum: { send: string }
    /** iOS: the app's entry for photos in the system's privacy settings. */
    albumAccess: { answer: 'authorized' | 'denied' | 'undecided' }
  }
}

const ENDINGS: Record<string, string> = { 'image/jpeg': 'jpg', 'image/svg+xml': 'svg' }

/** Puts a picture into the phone's album; a browser downloads it under this name. Fails when that wasn't possible. */
export async function saveToAlbum(path: string, name = 'Velmora'): Promise<void> {
  if (bridge()) return bridge()!.call('saveToAlbum', path)
  const file = await readFile(path)
  const href = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), {
    href,
    download: `${name}.${ENDINGS[file.type] ?? file.type.split('/')[1] ?? 'png'}`,
  }).click()
  setTimeout(() => URL.revokeObjectURL(href), 60_000)
}

/** iOS: whether the member has let the app into the photo library. */
export async function albumAuthorised(): Promise<boolean> {
  const access = bridge() ? await bridge()!.call('albumAccess', undefined) : runtimeStorage.get<string>('albumAccess')
  return access === 'authorized'
}

/** iOS asks for access when its picker opens; what is picked there doesn't matter. A browser shows only the question. */
export async function askForAlbum(): Promise<void> {
  if (bridge()) return void (await pickImages({ count: 1, source: 'album' }).catch(() => undefined))
  const { confirmed } = await dialog({
    text: '“Velmora”想访问你的照片',
    confirmText: '允许',
    cancelText: '不允许',
    showCancel: true,
  })
  runtimeStorage.set('albumAccess', confirmed ? 'authorized' : 'denied')
}
