/** What happens to the picture of a license if the license changes while the student views or saves the picture. */

import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { ZarvicLicense } from '@/features/programme/license'
import { downloadLicensePicture, renderCertificate } from '@/pages/zarvic/license/certificate'
import { useLicenseActions } from '@/pages/zarvic/license/useLicenseActions'
import { useLicensePicture } from '@/pages/zarvic/license/useLicensePicture'
import { previewImg } from '@/services/imagePreview'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

// Both functions return undefined until a test gives them a result, so each test decides when a
// picture is finished.
vi.mock('@/pages/zarvic/license/certificate', () => ({ downloadLicensePicture: vi.fn(), renderCertificate: vi.fn() }))
vi.mock('@/services/imagePreview', () => ({ previewImg: vi.fn() }))

test('a picture is discarded if the license has changed while the picture was downloaded', async () => {
  const createLicense = (certificateId: number) =>
    ({ certificateId, imageUrl: `https://a.cn/${certificateId}.png` }) as ZarvicLicense
  const license = ref(createLicense(1))
  const { getPicturePath } = await runInPage(() => useLicensePicture(() => license.value))
  const { promise: download, resolve: finishDownload } = createDeferred<string>()
  vi.mocked(downloadLicensePicture).mockReturnValue(download)
  const releaseFile = vi.spyOn(URL, 'revokeObjectURL')

  // The request is deliberately not awaited here: it must still be running when the license is
  // replaced.
  const pictureRequest = getPicturePath()
  license.value = createLicense(2)
  // Vue runs watchers after the current code by default, so this gives the page a chance to notice
  // the new license before the download ends.
  await nextTick()
  finishDownload('blob:1')
  await expect(pictureRequest).rejects.toThrow('The license has changed')
  // A blob URL keeps its file in memory until it is revoked, so a discarded picture has to be
  // released as well.
  expect(releaseFile).toHaveBeenCalledWith('blob:1')
})

test('a picture is not opened while the app draws it again', async () => {
  const createLicense = (name: string) => ({ certificateId: 1, certificate: { name } }) as ZarvicLicense
  const license = ref<ZarvicLicense>()
  /** Loads the license again, as the app does before each action. The name on the license has changed. */
  async function isStillValid() {
    // The id stays 1 and only the name differs, so a comparison of ids alone would miss this
    // change.
    license.value = createLicense('新名字')
    return true
  }
  const { pictureUrl, previewPicture } = await runInPage(() => {
    const picture = useLicensePicture(() => license.value)
    return { ...picture, ...useLicenseActions(picture, isStillValid) }
  })
  const unfinishedDrawing = new Promise<string>(() => {})
  // The first drawing yields `blob:1`. The second never settles, which keeps the app drawing for
  // the rest of the test.
  vi.mocked(renderCertificate).mockResolvedValueOnce('blob:1').mockReturnValueOnce(unfinishedDrawing)
  license.value = createLicense('安安')
  await waitForPromises()
  expect(pictureUrl.value).toBe('blob:1')

  // This has to return although the second drawing never ends; if it waited for the drawing, the
  // test would time out.
  await previewPicture()
  expect(previewImg).not.toHaveBeenCalled()
})
