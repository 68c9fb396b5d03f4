/**
 * Chooses the pop-up picture for the home tab. Users see each picture at most once a day, and at most one picture for
 * each time they have started the app that day. If the home tab wasn't open after a start, its picture is shown later.
 */

import type { PopupPicture } from '@/apis/records/home'
import { clearOutdatedPopupRecord, popupRecord } from '@/services/homePopups'
import { getAllTime as getToday } from '@/utils/dates'

/** The start of the app counts the launches. If there is no count, the home tab counts this launch as the first. */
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
  // Pictures that the server has withdrawn don't count, so a new picture can take the place of a withdrawn one at once.
  const shownCount = serverPictures.filter(({ id }) => shownIds.has(id)).length
  if (shownCount === Number(launchCount)) return undefined

  // The stored pictures are those that the server had sent when the latest picture was shown. If the server has
  // withdrawn some of them since, they are shown after all others.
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
        day: popupRecord.get().day || getToday(),
      })
    },
  }
}
