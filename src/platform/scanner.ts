/** Reads QR, Aztec and PDF417 codes, with the camera or from a picture. */

import { wait } from '@/utils/wait'
import { callNative, isPackagedApp, onNativeEvent } from './bridge'

/**
 * `refused`: the user has denied access to the camera. `missing`: the device has none. `broken`: any other error, for
 * instance because another app uses the camera.
 */
export type CameraError = 'refused' | 'missing' | 'broken'

interface ScanCallbacks {
  /** Receives the text of the code. */
  onRead(text: string): void
  onError(error: CameraError): void
}

declare module './bridge' {
  interface BridgeCalls {
    /** Shows the camera behind the page until `stopScanner`. */
    startScanner(): void
    stopScanner(): void
    /** Returns the text of the code in a picture, or an empty string if there is none. */
    scanPicture(path: string): string
  }
  interface BridgeEvents {
    scanned: string
    scannerFailed: CameraError
  }
}

const RETRY_DELAY_MS = 200

/** The keys are the names of the errors with which browsers reject access to the camera. */
const CAMERA_ERRORS: Record<string, CameraError> = {
  NotAllowedError: 'refused',
  SecurityError: 'refused',
  NotFoundError: 'missing',
}

/**
 * Turns the camera on and looks for a code. As soon as a code is read or an error occurs, the camera turns off and one
 * of the callbacks runs. The returned function turns the camera off earlier. A browser shows the camera's picture in
 * `video`, a phone shows it behind the page.
 */
export function scanWithCamera(video: HTMLVideoElement, callbacks: ScanCallbacks): () => void {
  const abortController = new AbortController()
  const { signal } = abortController

  /** Turns the camera off and then runs the callback, unless the scan has already ended. */
  function endScan(runCallback: () => void) {
    if (signal.aborted) return
    abortController.abort()
    runCallback()
  }
  /** The caller's callbacks, of which only the first one runs, and only once. */
  const endingCallbacks: ScanCallbacks = {
    onRead: (text) => endScan(() => callbacks.onRead(text)),
    onError: (error) => endScan(() => callbacks.onError(error)),
  }

  const scan = isPackagedApp() ? scanOnPhone(endingCallbacks, signal) : scanInBrowser(video, endingCallbacks, signal)
  scan.catch((error: Error) => endingCallbacks.onError(CAMERA_ERRORS[error.name] ?? 'broken'))
  return () => abortController.abort()
}

async function scanOnPhone({ onRead, onError }: ScanCallbacks, signal: AbortSignal) {
  const removeReadListener = onNativeEvent('scanned', onRead)
  const removeErrorListener = onNativeEvent('scannerFailed', onError)
  signal.addEventListener('abort', () => {
    removeReadListener()
    removeErrorListener()
    void callNative('stopScanner')
  })
  await callNative('startScanner')
}

async function scanInBrowser(video: HTMLVideoElement, { onRead, onError }: ScanCallbacks, signal: AbortSignal) {
  if (!navigator.mediaDevices) return onError('missing')
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280 } })
  const stopCamera = () => camera.getTracks().forEach((track) => track.stop())
  if (signal.aborted) return stopCamera()
  signal.addEventListener('abort', stopCamera)

  video.srcObject = camera
  const [{ readBarcode }] = await Promise.all([import('./browser/barcodeReader'), video.play()])
  while (!signal.aborted) {
    const hasFirstFrame = video.videoWidth > 0
    if (hasFirstFrame) {
      const text = await readBarcode(video, video.videoWidth, video.videoHeight)
      if (text) return onRead(text)
    }
    await wait(RETRY_DELAY_MS)
  }
}

/**
 * Reads the code in a picture. Resolves with its text, or with undefined if there is none. `path` is a URL that the
 * page can load. Rejects if the picture can't be read.
 */
export async function scanPicture(path: string): Promise<string | undefined> {
  if (isPackagedApp()) {
    const text = await callNative('scanPicture', path)
    return text === '' ? undefined : text
  }
  const image = new Image()
  image.src = path
  const [{ readBarcode }] = await Promise.all([import('./browser/barcodeReader'), image.decode()])
  return readBarcode(image, image.naturalWidth, image.naturalHeight)
}
