import { shallowRef } from 'vue'
import { config } from '@/config'
import { useAction, useCover } from '@/habits'
import { usePage } from '@/navigation'
import { copyText } from '@/platform/clipboard'
import { dialog, toast } from '@/platform/feedback'
import { elementToPng, savePicture } from '@/services/pictures'
import { queryParams } from '@/utils/query'

const SCALE = 2
const NOT_SAVED = '保存失败，请重试'

/** Turns the drawn result into a picture, for the album or as a link. */
export function usePoster(area: () => HTMLElement) {
  const page = usePage()
  const cover = useCover()
  const posterUrl = shallowRef('')

  const generateImage = useAction(async () => {
    const uncover = cover('正在生成图片')
    try {
      posterUrl.value = await elementToPng(area(), SCALE)
    } catch {
      toast('生成图片失败，请重试')
    } finally {
      uncover()
    }
  })

  const save = useAction(() =>
    savePicture(posterUrl.value, { saved: '保存图片成功', failed: NOT_SAVED, unwritten: NOT_SAVED }),
  )

  const copyLink = useAction(async () => {
    const link = `${config.url}/${page.path}${queryParams({ ...page.query, link: 1 })}`
    if (!(await copyText(link, true))) return toast('复制失败，请重试')
    await dialog({ title: '温馨提示', text: '复制成功，请粘贴至浏览器打开', confirmText: '知道了' })
  })

  return { posterUrl, generateImage, save, copyLink }
}
