import { watch } from 'vue'
import { getPictureUrl } from '@/config'
import { topPage } from '@/navigation'

/** Shows pictures in full screen, until the user closes them, presses the back key or leaves the page. */
export async function previewImg(images: string[], index = 0): Promise<void> {
  const page = topPage.value
  const { openImagePreview } = await import('@/platform/imagePreview')
  const hasLeftPage = page !== topPage.value
  if (!page || hasLeftPage || !images.length) return

  const closePreview = openImagePreview(images.map(getPictureUrl), index, onClosed)
  const stopWatching = watch(topPage, closePreview)
  page.backHandlers.add(handleBackPress)

  function handleBackPress() {
    closePreview()
    return true // the page itself stays open
  }
  function onClosed() {
    page!.backHandlers.delete(handleBackPress)
    stopWatching()
  }
}
