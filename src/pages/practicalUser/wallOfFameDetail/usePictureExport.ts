import { useAction } from '@/composables'
import { getPictureUrl } from '@/config'
import { drawPng, loadPicture, savePicture, storePoster } from '@/services/pictures'
import { useShare } from '@/services/share'

/** Saves the picture of a certificate in the phone's album, or shares it with another app. */
export function usePictureExport() {
  // What is shared is only known when the user taps a button. See `sharePicture`.
  const share = useShare({ path: '' }, { ignoresTitleButton: true })

  const savePictureToAlbum = useAction(async (path: string) => {
    const file = await createFile(getPictureUrl(path))
    return savePicture(file, { saved: '保存成功', failed: '保存失败' }, { showIcon: true })
  })

  const sharePicture = useAction(async (path: string) => {
    const file = await createFile(getPictureUrl(path))
    return share.open({ path: '', picture: file, sendsPictureToWecom: true })
  })

  return { share, savePictureToAlbum, sharePicture }
}

/** Copies a picture to a file on the phone, which other apps expect. If that fails, they get the picture's URL. */
async function createFile(url: string): Promise<string> {
  try {
    const image = await loadPicture(url)
    const { naturalWidth: width, naturalHeight: height } = image
    const png = await drawPng(width, height, (context) => context.drawImage(image, 0, 0, width, height), 1)
    return await storePoster(png)
  } catch {
    return url
  }
}
