import { picture } from '@/config'
import { useAction } from '@/habits'
import { canvasToPng, keepPoster, loadPicture, savePicture } from '@/services/pictures'
import { useShare } from '@/services/share'

/** Other apps want a file. Where none can be made, the picture's address has to do. */
async function fileOf(address: string): Promise<string> {
  try {
    const image = await loadPicture(address)
    const { naturalWidth: width, naturalHeight: height } = image
    return await keepPoster(await canvasToPng(width, height, (pen) => pen.drawImage(image, 0, 0, width, height), 1))
  } catch {
    return address
  }
}

/** Saves or shares a certificate's picture. */
export function useHandingOut() {
  const sheet = useShare({ path: '' }, { ownButton: true })
  const save = useAction(async (image: string) =>
    savePicture(await fileOf(picture(image)), { saved: '保存成功', failed: '保存失败', icons: true }),
  )
  const share = useAction(async (image: string) =>
    sheet.open({ path: '', picture: await fileOf(picture(image)), pictureToWecom: true }),
  )
  return { sheet, save, share }
}
