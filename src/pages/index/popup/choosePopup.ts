import type { PopupPicture } from '@/apis/records/home'
import { clearOutdatedPopupRecord, popupRecord } from '@/services/homePopups'
import { getAllTime } from '@/utils/dates'

/**
 * The home tab shows each pop-up picture once a day, and on each day as many pictures as the app was started. So
 * usually there is one after each start. If the home tab wasn't open after some starts, it shows their pictures later.
 */

/** Without a stored number of starts, this is the first start of the day. */
export function ensureLaunchCount() {
  if (popupRecord.get().launchCount === undefined) popupRecord.update({ launchCount: 1 })
}

interface ChosenPopup {
  popup: PopupPicture
  /** Call this when the user sees the picture. */
  markAsShown(): void
}

/** Returns the picture to show now, if there is one. Pictures in `failedIds` couldn't be loaded, and are skipped. */
export function choosePopup(serverPictures: PopupPicture[], failedIds?: Set<number>): ChosenPopup | undefined {
  // Midnight may have passed since the start of the app. Then the next picture is shown after the next start.
  clearOutdatedPopupRecord()
  const { pictures: storedPictures = [], launchCount = 0 } = popupRecord.get()
  // `isOpen` means that the user has seen the picture today.
  const shownIds = new Set(storedPictures.filter(({ isOpen }) => isOpen).map(({ id }) => id))
  const pictures = serverPictures.map((picture) => ({ ...picture, isOpen: shownIds.has(picture.id) }))
  const shownCount = pictures.filter(({ isOpen }) => isOpen).length
  if (shownCount === Number(launchCount)) return undefined

  // Pictures that the server has withdrawn since this morning are still shown, after all others.
  const withdrawnPictures = storedPictures.filter(({ id }) => !pictures.some((picture) => picture.id === id))
  const popup = [...pictures, ...withdrawnPictures].find(({ id, isOpen }) => !isOpen && !failedIds?.has(id))
  if (!popup) return undefined
  return {
    popup,
    markAsShown() {
      popup.isOpen = true // This also changes the picture in `pictures`.
      popupRecord.update({ pictures, day: popupRecord.get().day || getAllTime() })
    },
  }
}
