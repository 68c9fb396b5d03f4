import { shallowRef } from 'vue'
import { config } from '@/config'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { copyText } from '@/platform/clipboard'
import { showDialog, toast } from '@/platform/feedback'
import { elementToPng, savePicture } from '@/services/pictures'
import { queryParams } from '@/utils/query'

/** The poster has twice as many pixels as the element, so that its text is sharp. */
const POSTER_SCALE = 2
const SAVE_FAILED = '保存失败，请重试'

/**
 * Converts an element, which shows the result of a check, to a poster: a picture that the user can save. The user can
 * also copy a link to the page.
 */
export function usePoster(getElement: () => HTMLElement) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  /** A `data:` URL. Empty until the user has created the poster. */
  const posterUrl = shallowRef('')

  const generateImage = useAction(async () => {
    const closeOverlay = showOverlay('正在生成图片')
    try {
      posterUrl.value = await elementToPng(getElement(), POSTER_SCALE)
    } catch {
      toast('生成图片失败，请重试')
    } finally {
      closeOverlay()
    }
  })

  const savePoster = useAction(() =>
    savePicture(posterUrl.value, { saved: '保存图片成功', failed: SAVE_FAILED, invalid: SAVE_FAILED }),
  )

  const copyLink = useAction(async () => {
    // `link=1` tells the page that it was opened by a copied link. It then hides its buttons.
    const link = `${config.url}/${page.path}${queryParams({ ...page.query, link: 1 })}`
    // Silent, because a dialog follows instead of the usual toast.
    const isCopied = await copyText(link, { isSilent: true })
    if (!isCopied) return toast('复制失败，请重试')
    await showDialog({ title: '温馨提示', text: '复制成功，请粘贴至浏览器打开', confirmText: '知道了' })
  })

  return { posterUrl, generateImage, savePoster, copyLink }
}
