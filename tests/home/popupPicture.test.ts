import { beforeEach, expect, test, vi } from 'vitest'
import { usePopupPicture } from '@/pages/index/popup/usePopupPicture'
import { popupRecord } from '@/services/homePopups'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

holdRequests()

/** The pictures that the app is loading. A test calls `onload` when a picture is complete. */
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

const openHomeTab = () =>
  runInPage(() =>
    usePopupPicture({
      getPictures: () => [{ id: 1, image: '/static/1.png' }],
      getFeedLoadCount: () => 1,
      isBlocked: () => false,
    }),
  )

test('a picture counts as shown once it is complete, unless the home tab has been closed by then', async () => {
  const closedTab = await openHomeTab()
  const { shownPopup } = await openHomeTab()
  const [imageOfClosedTab, image] = loadingImages

  imageOfClosedTab.onload!(new Event('load'))
  expect(closedTab.shownPopup.value).toBeUndefined()
  expect(popupRecord.get().pictures).toBeUndefined()

  image.onload!(new Event('load'))
  expect(shownPopup.value?.popup.id).toBe(1)
  expect(popupRecord.get().pictures).toMatchObject([{ id: 1, isOpen: true }])
})
