import { ref } from 'vue'
import { useAction, useCover } from '@/habits'
import { usePage } from '@/navigation'
import { dialog } from '@/platform/feedback'
import { elementToPng, keepPoster, prepareElementToPng, savePicture } from '@/services/pictures'
import { useShare } from '@/services/share'
import { whenIdle } from '@/utils/wait'

/** Makes the picture of the poster on the page, and offers it in the share sheet. */
export function usePosterShare(postId: string, poster: () => HTMLElement | null) {
  const page = usePage()
  const cover = useCover()
  const file = ref('')
  const share = useShare(() => ({ path: '', picture: file.value, pictureToWecom: true, postId, extra: 'save' }), {
    savePicture: () => savePicture(file.value, { saved: '已保存到相册', failed: '保存失败', icons: true }),
  })
  whenIdle(prepareElementToPng)

  async function draw(): Promise<string> {
    const element = poster()
    if (!element) throw new Error('作业内容尚未加载')
    return elementToPng(element)
  }

  async function makeFile(): Promise<string> {
    const png = await draw().catch((error: Error) =>
      Promise.reject(new Error(`【生成图片失败，请重试】${error.message}`)),
    )
    return keepPoster(png).catch(() => Promise.reject(new Error('图片保存失败，请重新生成后重试')))
  }

  const generate = useAction(async () => {
    const uncover = cover('正在生成图片')
    try {
      file.value = await makeFile()
      share.open()
    } catch (error) {
      if (!page.view.gone) void dialog({ title: '提示', text: (error as Error).message })
    } finally {
      uncover()
    }
  })

  return { share, generate }
}
