/**
 * Chooses the pop-up picture for the home tab. Each picture is shown at most once a day, and each launch of the app
 * allows one more picture. If the user doesn't open the home tab after a launch, that picture is shown on a later visit.
 */

import type { PopupPicture } from '@/apis/records/home'
import { clearOutdatedPopupRecord, popupRecord } from '@/services/homePopups'
import { getToday } from '@/utils/dates'

interface ChosenPopup {
  popup: PopupPicture
  /** Call this when the user sees the picture. */
  markAsShown(): void
}

/** Returns the picture to show now, if there is one. Pictures in `failedIds` couldn't be loaded, and are skipped. */
export function choosePopup(serverPictures: PopupPicture[], failedIds?: Set<number>): ChosenPopup | undefined {
  // Midnight may have passed since the launch. Then the next picture is shown after the next launch.
  clearOutdatedPopupRecord()
  // The stored pictures are those that the server had sent when the latest picture was shown.
  const { pictures: storedPictures = [], launchCount = 0 } = popupRecord.get()
  const shownIds = new Set(storedPictures.filter(wasShownToday).map(({ id }) => id))

  // Pictures that the server has withdrawn don't count, so a new picture can immediately take the place of a withdrawn
  // one.
  const shownCount = serverPictures.filter(({ id }) => shownIds.has(id)).length
  if (shownCount >= launchCount) return undefined

  // If the server has withdrawn some of the stored pictures, they are still shown today, but after all others.
  const candidates = [...serverPictures, ...storedPictures]
  const popup = candidates.find(({ id }) => !shownIds.has(id) && !failedIds?.has(id))
  if (!popup) return undefined
  return {
    popup,
    markAsShown() {
      shownIds.add(popup.id)
      popupRecord.update({
        // From now on, withdrawn pictures are forgotten. If the server sends one of them again, it counts as new.
        pictures: serverPictures.map((picture) => ({ ...picture, isOpen: shownIds.has(picture.id) })),
        // The first picture of the day starts a new record, which has no day yet.
        day: popupRecord.get().day || getToday(),
      })
    },
  }
}

const wasShownToday = ({ isOpen }: PopupPicture) => isOpen

/**
 * Counts a launch if none is counted. Call this when the home tab opens. The app has already counted its launch, but a
 * logout deletes the count. So opening the home tab after the next login allows a picture, like a launch.
 */
export function ensureLaunchCount() {
  if (popupRecord.get().launchCount === undefined) popupRecord.update({ launchCount: 1 })
}
