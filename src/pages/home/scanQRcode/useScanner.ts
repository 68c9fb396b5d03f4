import { ref, type Ref } from 'vue'
import { pickPhoto } from '@/components/form/media/picked'
import { config } from '@/config'
import { useAction, whilePageVisible } from '@/composables'
import { back, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { scanPicture, scanWithCamera, type CameraError } from '@/platform/scanner'
import { requestPermissions } from '@/store/permissions'
import { wait } from '@/utils/wait'
import { openScannedRoute, parseScannedLink } from './scannedLinks'

const INVALID_CODE_TOAST_MS = 2000

/** Scans codes with the camera, which `videoElement` shows, or from a picture in the album. Opens the page to which a code leads. */
export function useScanner(videoElement: Readonly<Ref<HTMLVideoElement | null>>) {
  const { view } = usePage()
  const cameraError = ref<CameraError>()
  const isAlbumOpen = ref(false)

  const openCode = useAction(async (text: string = '') => {
    if (view.isClosed) return
    const route = parseScannedLink(text, config.url)
    if (route) {
      await openScannedRoute(route)
      return
    }
    const { ok: hasLeftPage } = await back()
    toast('非Velmora二维码，系统无法识别', INVALID_CODE_TOAST_MS)
    // If there is no page to go back to, the camera stays off until the user has read the message.
    if (!hasLeftPage) await wait(INVALID_CODE_TOAST_MS)
  })

  // Only this part is a `useAction`, which ignores taps while it runs. `pickPhoto` may never resolve if the user picks nothing.
  const requestAlbumAccess = useAction(async () => (await requestPermissions('READ_EXTERNAL_STORAGE')) === 1)
  async function scanFromAlbum() {
    if (!(await requestAlbumAccess())) return
    isAlbumOpen.value = true
    try {
      const file = await pickPhoto('album')
      if (file) await openCode(await scanPicture(file.path))
    } catch {
      toast('图片读取失败，请重试')
    } finally {
      isAlbumOpen.value = false
    }
  }
  /** For any touch on the page, which the user can't reach while the album is open. */
  function markAlbumClosed() {
    isAlbumOpen.value = false
  }

  function startCamera() {
    return scanWithCamera(videoElement.value!, {
      onRead: openCode,
      onError(error) {
        cameraError.value = error
      },
    })
  }
  const isCameraNeeded = () =>
    Boolean(videoElement.value) && !cameraError.value && !isAlbumOpen.value && !openCode.isRunning.value
  whilePageVisible(startCamera, isCameraNeeded)

  return { cameraError, scanFromAlbum, markAlbumClosed }
}
