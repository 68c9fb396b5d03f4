/**
 * Chooses the pop-up picture for the home tab. Each picture is shown at most once a day, and each launch of the app
 * allows one more picture. If the user doesn't open the home tab after a launch, that picture is shown on a later visit.
 */

import type { PopupPicture } from '@/apis/records/home'
import { clearOutdatedPopupRecord, popupRecord } from '@/services/homePopups'
import { getAllTime as getToday } from '@/utils/dates'

/** The app counts its launches when it starts. If the phone has no count, this one becomes the first launch. */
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
  // Midnight may have passed since the launch. Then the next picture is shown after the next launch.
  clearOutdatedPopupRecord()
  const { pictures: storedPictures = [], launchCount = 0 } = popupRecord.get()
  const shownPictures = storedPictures.filter(({ isOpen: wasShownToday }) => wasShownToday)
  const shownIds = new Set(shownPictures.map(({ id }) => id))
  // Pictures that the server has withdrawn don't count, so a new picture can take the place of a withdrawn one at once.
  const shownCount = serverPictures.filter(({ id }) => shownIds.has(id)).length
  const hasUsedAllLaunches = shownCount === Number(launchCount)
  if (hasUsedAllLaunches) return undefined

  // The stored pictures are those that the server had sent when the latest picture was shown. If the server has
  // withdrawn some of them since, they are still shown today, but after all others.
  const withdrawnPictures = storedPictures.filter(({ id }) => !serverPictures.some((picture) => picture.id === id))
  const candidates = [...serverPictures, ...withdrawnPictures]
  const popup = candidates.find(({ id }) => !shownIds.has(id) && !failedIds?.has(id))
  if (!popup) return undefined
  return {
    popup,
    markAsShown() {
      shownIds.add(popup.id)
      popupRecord.update({
        pictures: serverPictures.map((picture) => ({ ...picture, isOpen: shownIds.has(picture.id) })),
        // The first picture of the day starts a new record, which has no day yet.
        day: popupRecord.get().day || getToday(),
      })
    },
  }
}
