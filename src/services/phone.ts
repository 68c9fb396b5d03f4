import { watch } from 'vue'
import { picture } from '@/config'
import { topPage } from '@/navigation'
import { dial } from '@/platform/phoneCall'

/** Opens the dialler with a number as people write it. Fails when there is none, or no dialler. */
export async function makeCall(phone: string): Promise<void> {
  if (!phone) throw new Error('电话号码不能为空')
  await dial(phone.replace(/[^\d+\-\s]/g, ''))
}

/** Shows pictures in full screen. The back key closes them first, and they end with their page. */
export async function previewImg(images: string[], index = 0): Promise<void> {
  const page = topPage.value
  const { openImagePreview } = await import('@/platform/imagePreview')
  if (!page || page !== topPage.value || !images.length) return

  const close = openImagePreview(images.map(picture), index, () => {
    page.backPress.splice(page.backPress.indexOf(hold), 1)
    unwatch()
  })
  const hold = () => {
    close()
    return true
  }
  const unwatch = watch(topPage, close)
  page.backPress.push(hold)
}
