import { ref, type Ref } from 'vue'
import { pickPhoto } from '@/components/form/media/pickPhoto'
import { useAction, runWhilePageVisible, useHasUserLeft } from '@/composables'
import { config } from '@/config'
import { back } from '@/navigation'
import { toast } from '@/platform/feedback'
import { scanPicture, scanWithCamera, type CameraError } from '@/platform/scanner'
import { PERMISSION_RESULT, requestPermission } from '@/store/permissions'
import { wait } from '@/utils/wait'
import { openScannedRoute, parseScannedLink } from './scannedLinks'

const INVALID_CODE_TOAST_MS = 2000

/**
 * Scans QR codes with the camera, or from a picture in the phone's album, and opens the page to which a code leads.
 * `videoElement` shows what the camera sees.
 */
export function useScanner(videoElement: Readonly<Ref<HTMLVideoElement | null>>) {
  const hasUserLeft = useHasUserLeft()
  const cameraError = ref<CameraError>()
  /** Whether the album is open. The camera is off meanwhile. */
  const isAlbumOpen = ref(false)

  /** `text` is the content of the code, or `undefined` if the picture contains no code. */
  const openScannedPage = useAction(async (text: string | undefined) => {
    if (hasUserLeft()) return // A picture from the album takes a moment to scan.
    const route = text === undefined ? undefined : parseScannedLink(text, config.url)
    if (route) {
      await openScannedRoute(route)
      return
    }
    const { ok: hasLeftPage } = await back()
    toast('非Velmora二维码，系统无法识别', INVALID_CODE_TOAST_MS)
    // If there is no page to go back to, the scanner stays open. The camera is off while this action is running, so
    // waiting gives the user time to read the message before the same code is scanned again.
    if (!hasLeftPage) await wait(INVALID_CODE_TOAST_MS)
  })

  function startCamera() {
    return scanWithCamera(videoElement.value!, {
      onRead: openScannedPage,
      onError(error) {
        cameraError.value = error
      },
    })
  }
  function isCameraNeeded(): boolean {
    const isBusy = isAlbumOpen.value || openScannedPage.isLocked.value
    return videoElement.value !== null && !cameraError.value && !isBusy
  }
  // Starts and stops the camera whenever the result of `isCameraNeeded` changes.
  runWhilePageVisible(startCamera, isCameraNeeded)

  // Only the request for access is an action, which ignores taps while it is running. `pickPhoto` can't be part of it,
  // because it may never resolve if the user picks nothing.
  const requestAlbumAccess = useAction(async () => {
    const permission = await requestPermission('READ_EXTERNAL_STORAGE')
    return permission === PERMISSION_RESULT.GRANTED
  })
  async function scanFromAlbum() {
    if (!(await requestAlbumAccess())) return
    isAlbumOpen.value = true
    try {
      const file = await pickPhoto('album')
      if (!file) return
      const text = await scanPicture(file.path)
      await openScannedPage(text) // Shows its own errors, and never rejects.
    } catch {
      toast('图片读取失败，请重试')
    } finally {
      isAlbumOpen.value = false
    }
  }
  /**
   * Switches the camera on again. Call this when the user touches the page, which is only possible after the album has
   * closed. `pickPhoto` doesn't always report that.
   */
  function markAlbumClosed() {
    isAlbumOpen.value = false
  }

  return { cameraError, scanFromAlbum, markAlbumClosed }
}
