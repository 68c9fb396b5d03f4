/** What happens to the picture of a license if the license changes while the student views or saves the picture. */

import { expect, test, vi } from 'vitest'
import { computed, nextTick, ref } from 'vue'
import type { ZarvicLicense } from '@/features/programme/license'
import { downloadLicensePicture } from '@/pages/zarvic/license/certificate'
import { useLicenseActions } from '@/pages/zarvic/license/useLicenseActions'
import { useLicensePicture } from '@/pages/zarvic/license/useLicensePicture'
import { previewImg } from '@/services/imagePreview'
import { runInPage } from '../support/runInPage'

vi.mock('@/pages/zarvic/license/certificate', () => ({ downloadLicensePicture: vi.fn() }))
vi.mock('@/services/imagePreview', () => ({ previewImg: vi.fn() }))

test('the picture of an earlier license is released instead of saved', async () => {
  const createLicense = (certificateId: number) =>
    ({ certificateId, imageUrl: `https://a.cn/${certificateId}.png` }) as ZarvicLicense
  const license = ref(createLicense(1))
  const { getPicturePath } = await runInPage(() => useLicensePicture(() => license.value))
  let finishDownload = (_path: string) => {}
  const download = new Promise<string>((resolve) => {
    finishDownload = resolve
  })
  vi.mocked(downloadLicensePicture).mockReturnValue(download)
  const releaseFile = vi.spyOn(URL, 'revokeObjectURL')

  const picturePath = getPicturePath()
  license.value = createLicense(2)
  await nextTick()
  finishDownload('blob:1')
  await expect(picturePath).rejects.toThrow('The license has changed')
  expect(releaseFile).toHaveBeenCalledWith('blob:1')
})

test('a picture is not opened while the app draws it again', async () => {
  const filePath = ref('blob:1')
  const pictureUrl = computed(() => filePath.value)
  const picture = { pictureUrl, errorMessage: ref(''), getPicturePath: vi.fn(), isGenerating: ref(false) }
  /** The license is still valid, but one of its texts has changed. So its picture is removed, and drawn again. */
  async function checkChangedLicense() {
    filePath.value = ''
    return true
  }
  const { previewPicture } = await runInPage(() => useLicenseActions(picture, checkChangedLicense))
  await previewPicture()
  expect(previewImg).not.toHaveBeenCalled()
})
