import { watch } from 'vue'
import { getPictureUrl } from '@/config'
import { topPage } from '@/navigation'

/** Shows pictures in full screen, until the user closes them, presses the back key or leaves the page. */
export async function previewImg(images: string[], index = 0): Promise<void> {
  const page = topPage.value
  const { openImagePreview } = await import('@/platform/imagePreview')
  const hasLeftPage = page !== topPage.value
  if (!page || hasLeftPage || !images.length) return

  const close = openImagePreview(images.map(getPictureUrl), index, () => {
    page.backHandlers.splice(page.backHandlers.indexOf(closeOnBackPress), 1)
    stopWatching()
  })
  const closeOnBackPress = () => {
    close()
    return true // the page itself stays open
  }
  const stopWatching = watch(topPage, close)
  page.backHandlers.push(closeOnBackPress)
}
