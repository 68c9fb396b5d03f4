import type { PopupPicture } from '@/apis/records/home'
import { clearOutdatedPopupRecord, popupRecord } from '@/services/homePopups'
import { getAllTime } from '@/utils/dates'

/**
 * The home tab shows one pop-up picture after each start of the app, and each picture once a day. Pictures that weren't
 * shown after earlier starts follow at once.
 */

/** The app counts its starts. If that count is missing, this is the first start today. */
export function ensureLaunchCount() {
  if (popupRecord.get().launchCount === undefined) popupRecord.update({ launchCount: 1 })
}

/**
 * Returns the picture to show now, if there is one. Call `markAsShown` as soon as the user sees it. Pictures in `failedIds`
 * could not be loaded and are skipped.
 */
export function choosePopup(
  offeredPictures: PopupPicture[],
  failedIds?: Set<number>,
): { popup: PopupPicture; markAsShown(): void } | undefined {
  // Midnight may have passed since the start of the app. Then the next picture is shown after the next start.
  clearOutdatedPopupRecord()
  const { pictures: storedPictures = [], launchCount = 0 } = popupRecord.get()
  const shownIds = new Set(storedPictures.filter(({ isOpen }) => isOpen).map(({ id }) => id))
  const pictures = offeredPictures.map((picture) => ({ ...picture, isOpen: shownIds.has(picture.id) }))
  const shownCount = pictures.filter(({ isOpen }) => isOpen).length
  if (shownCount === Number(launchCount)) return undefined

  // Pictures that the server has withdrawn since this morning are still shown, after all others.
  const withdrawnPictures = storedPictures.filter(({ id }) => !pictures.some((picture) => picture.id === id))
  const popup = [...pictures, ...withdrawnPictures].find(({ id, isOpen }) => !isOpen && !failedIds?.has(id))
  if (!popup) return undefined
  return {
    popup,
    markAsShown() {
      popup.isOpen = true
      popupRecord.update({ pictures, day: popupRecord.get().day || getAllTime() })
    },
  }
}
