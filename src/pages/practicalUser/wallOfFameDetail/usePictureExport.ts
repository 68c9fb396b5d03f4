import { useAction } from '@/composables'
import { picture } from '@/config'
import { canvasToPng, loadPicture, savePicture, storePoster } from '@/services/pictures'
import { useShare } from '@/services/share'

/** Saves the picture of a certificate on the phone, or shares it with another app. */
export function usePictureExport() {
  const share = useShare({ path: '' }, { handlesTitleButton: true })

  const savePictureFile = useAction(async (image: string) => {
    const file = await toFile(picture(image))
    return savePicture(file, { saved: '保存成功', failed: '保存失败', icons: true })
  })

  const sharePicture = useAction(async (image: string) => {
    const file = await toFile(picture(image))
    return share.open({ path: '', picture: file, sendsPictureToWecom: true })
  })

  return { share, savePictureFile, sharePicture }
}

/** Other apps expect a file on the phone. If that can't be created, they get the picture's address. */
async function toFile(address: string): Promise<string> {
  try {
    const image = await loadPicture(address)
    const { naturalWidth: width, naturalHeight: height } = image
    const png = await canvasToPng(width, height, (context) => context.drawImage(image, 0, 0, width, height), 1)
    return await storePoster(png)
  } catch {
    return address
  }
}
