/** Tests when a pop-up picture on the home tab counts as shown. */

import { beforeEach, expect, test, vi } from 'vitest'
import { usePopupPicture } from '@/pages/index/popup/usePopupPicture'
import { popupRecord } from '@/services/homePopups'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

holdRequests() // The app reports the picture, but the responses don't matter here.

/** The pictures that the app is loading. */
const loadingImages: HTMLImageElement[] = []
beforeEach(() => {
  loadingImages.length = 0
  vi.stubGlobal(
    'Image',
    class extends Image {
      constructor() {
        super()
        loadingImages.push(this)
      }
    },
  )
})
const finishLoading = (image: HTMLImageElement) => image.onload!(new Event('load'))

/** Opens a page that shows a pop-up picture. This closes the previous page. */
const openPageWithPopup = () =>
  runInPage(() =>
    usePopupPicture({
      getPictures: () => [{ id: 1, image: '/static/1.png' }],
      getFeedLoadCount: () => 1,
      isBlocked: () => false,
    }),
  )

test('a picture counts as shown once it has loaded', async () => {
  const { shownPopup } = await openPageWithPopup()
  expect(popupRecord.get().pictures).toBeUndefined()
  finishLoading(loadingImages[0])
  expect(shownPopup.value?.popup.id).toBe(1)
  expect(popupRecord.get().pictures).toMatchObject([{ id: 1, isOpen: true }])
})

test('a picture that has loaded after its page was closed does not count as shown', async () => {
  const { shownPopup } = await openPageWithPopup()
  const [imageOfClosedPage] = loadingImages
  await openPageWithPopup()
  finishLoading(imageOfClosedPage)
  expect(shownPopup.value).toBeUndefined()
  expect(popupRecord.get().pictures).toBeUndefined()
})
