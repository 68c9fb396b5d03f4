import { ref } from 'vue'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { elementToPng, preloadElementToPng, savePicture, storePoster } from '@/services/pictures'
import { useShare } from '@/services/share'
import { runWhenIdle } from '@/utils/wait'

/** Turns the poster on the page into a picture, and opens the share sheet for that. */
export function usePosterShare(postId: string, getPoster: () => HTMLElement | null) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const pictureAddress = ref('')
  const share = useShare(
    () => ({ path: '', picture: pictureAddress.value, sendsPictureToWecom: true, postId, extraTile: 'save' }),
    {
      savePicture: () => savePicture(pictureAddress.value, { saved: '已保存到相册', failed: '保存失败', icons: true }),
    },
  )
  runWhenIdle(preloadElementToPng)

  const sharePoster = useAction(async () => {
    const closeOverlay = showOverlay('正在生成图片')
    try {
      pictureAddress.value = await createPicture()
      share.open()
    } catch (error) {
      if (!page.view.isClosed) void showDialog({ title: '提示', text: (error as Error).message })
    } finally {
      closeOverlay()
    }
  })

  async function createPicture(): Promise<string> {
    const png = await drawPoster()
    try {
      return await storePoster(png)
    } catch {
      throw new Error('图片保存失败，请重新生成后重试')
    }
  }
  async function drawPoster(): Promise<string> {
    try {
      const poster = getPoster()
      if (!poster) throw new Error('作业内容尚未加载')
      return await elementToPng(poster)
    } catch (error) {
      throw new Error(`【生成图片失败，请重试】${(error as Error).message}`)
    }
  }

  return { share, sharePoster }
}
