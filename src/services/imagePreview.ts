import { watch } from 'vue'
import { getPictureUrl } from '@/config'
import { topPage } from '@/navigation'
import { toast } from '@/platform/feedback'

/** Closes the preview that is open. */
let closeOpenPreview: (() => void) | undefined

/** Shows pictures in full screen, until the user closes them, presses the back key or leaves the page. */
export async function previewImg(images: string[], index = 0): Promise<void> {
  const page = topPage.value
  const viewer = await import('@/platform/imagePreview').catch(() => undefined)
  const hasUserLeft = page !== topPage.value
  if (!page || hasUserLeft || !images.length) return
  if (!viewer) {
    toast('图片没有打开，请检查网络')
    return
  }

  closeOpenPreview?.() // If the user has tapped twice while the code was loading, the first tap has opened one already.
  const hidePictures = viewer.openImagePreview(images.map(getPictureUrl), index, close)
  const stopWatching = watch(topPage, close)
  page.backHandlers.add(handleBackPress)
  closeOpenPreview = close

  function handleBackPress() {
    close()
    return true // the page itself stays open
  }
  // The viewer calls this when the user closes the pictures. When the app hides them, it may or may not call this again.
  function close() {
    closeOpenPreview = undefined
    page!.backHandlers.delete(handleBackPress)
    stopWatching()
    hidePictures()
  }
}
