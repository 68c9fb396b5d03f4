import { ref } from 'vue'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { elementToPng, preloadElementToPng, savePicture, storePoster } from '@/services/pictures'
import { useShare } from '@/services/share'
import { runWhenIdle } from '@/utils/wait'

/** Turns the poster on the page into a picture, and opens a sheet in which the user shares or saves the picture. */
export function usePosterShare(postId: string, getPoster: () => HTMLElement | null) {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const pictureUrl = ref('')
  const share = useShare(
    () => ({
      path: '', // The user shares a picture and not a link.
      picture: pictureUrl.value,
      sendsPictureToWecom: true,
      postId,
      extraTile: 'savePicture', // Adds a button to the sheet, which runs `onSavePicture`.
    }),
    {
      onSavePicture: () =>
        savePicture(pictureUrl.value, { saved: '已保存到相册', failed: '保存失败' }, { showIcon: true }),
    },
  )
  runWhenIdle(preloadElementToPng) // So that the user waits less for the picture.

  const sharePoster = useAction(async () => {
    const hideOverlay = showOverlay('正在生成图片')
    try {
      pictureUrl.value = await createPicture(getPoster())
      share.open()
    } catch (error) {
      if (!page.view.isClosed) void showDialog({ title: '提示', text: (error as Error).message })
    } finally {
      hideOverlay()
    }
  })

  return { share, sharePoster }
}

/**
 * Draws the poster, and resolves with the URL of the picture. If this fails, the user sees the message of the error in
 * a dialog.
 */
async function createPicture(poster: HTMLElement | null): Promise<string> {
  const png = await drawPoster(poster)
  try {
    return await storePoster(png)
  } catch {
    throw new Error('图片保存失败，请重新生成后重试')
  }
}

async function drawPoster(poster: HTMLElement | null): Promise<string> {
  if (!poster) throw createDrawingError('作业内容尚未加载')
  try {
    return await elementToPng(poster)
  } catch (error) {
    throw createDrawingError((error as Error).message)
  }
}

const createDrawingError = (reason: string) => new Error(`【生成图片失败，请重试】${reason}`)
