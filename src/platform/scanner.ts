import { wait } from '@/utils/wait'
import { bridge } from './bridge'

/** Reads QR, Aztec and PDF417 codes, with the camera or from a picture. */

export type CameraTrouble = 'refused' | 'missing' | 'broken'
interface ScanNews {
  read(text: string): void
  failed(why: CameraTrouble): void
}

declare module './bridge' {
  interface BridgeCalls {
    /** Shows the camera behind the page until `stopScanner`. */
    startScanner: object
    stopScanner: object
    /** The text of the code in a file; empty when there is none. */
    scanPicture: { send: string; answer: string }
  }
  interface BridgeEvents {
    scanned: string
    scannerFailed: CameraTrouble
  }
}

const BETWEEN_FRAMES_MS = 200

/** Tells of one code or one trouble, and answers how to turn the camera off. A browser shows the camera in `screen`. */
export function scanWithCamera(screen: HTMLVideoElement, news: ScanNews): () => void {
  const over = new AbortController()
  const once =
    <T>(tell: (what: T) => void) =>
    (what: T) => {
      if (over.signal.aborted) return
      over.abort()
      tell(what)
    }
  const heard = { read: once(news.read), failed: once(news.failed) }
  const scanning = bridge() ? scanOnPhone(heard, over.signal) : scanInBrowser(screen, heard, over.signal)
  scanning.catch((error: Error) => heard.failed(TROUBLES[error.name] ?? 'broken'))
  return () => over.abort()
}

const TROUBLES: Record<string, CameraTrouble> = {
  NotAllowedError: 'refused',
  SecurityError: 'refused',
  NotFoundError: 'missing',
}

async function scanOnPhone(news: ScanNews, over: AbortSignal) {
  const phone = bridge()!
  const listeners = [phone.on('scanned', news.read), phone.on('scannerFailed', news.failed)]
  over.addEventListener('abort', () => {
    listeners.forEach((stop) => stop())
    void phone.call('stopScanner', undefined)
  })
  await phone.call('startScanner', undefined)
}

async function scanInBrowser(screen: HTMLVideoElement, news: ScanNews, over: AbortSignal) {
  if (!navigator.mediaDevices) return news.failed('missing')
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280 } })
  const turnOff = () => camera.getTracks().forEach((track) => track.stop())
  if (over.aborted) return turnOff()
  over.addEventListener('abort', turnOff)
  screen.srcObject = camera
  const [{ readCode }] = await Promise.all([import('./codeReader'), screen.play()])
  while (!over.aborted) {
    const text = screen.videoWidth ? await readCode(screen, screen.videoWidth, screen.videoHeight) : undefined
    if (text) news.read(text)
    else await wait(BETWEEN_FRAMES_MS)
  }
}

/** What the code in a picked file says; nothing when there is none. Fails when nothing could be looked at. */
export async function scanPicture(path: string): Promise<string | undefined> {
  if (bridge()) return (await bridge()!.call('scanPicture', path)) || undefined
  const image = new Image()
  image.src = path
  const [{ readCode }] = await Promise.all([import('./codeReader'), image.decode()])
  return readCode(image, image.naturalWidth, image.naturalHeight)
}
