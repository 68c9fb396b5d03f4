import { bridge } from './bridge'
import { readFile } from './files'

declare module './bridge' {
  interface BridgeCalls {
    saveToAlbum: { send: string }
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
