import type { PopupPicture } from '@/apis/records/home'
import { storage } from '@/platform/storage'
import { clearOutdatedPopupRecords, POPUP_STORAGE_KEYS } from '@/services/launch'
import { getAllTime } from '@/utils/dates'

/**
 * The home tab shows one pop-up picture after each start of the app, and each picture once a day. Pictures that weren't
 * shown after earlier starts follow at once.
 */

const { shown: PICTURES_KEY, day: DAY_KEY, launches: LAUNCH_COUNT_KEY } = POPUP_STORAGE_KEYS

/** The app counts its starts. If that count is missing, this is the first start today. */
export function ensureLaunchCount() {
  if (storage.get(LAUNCH_COUNT_KEY) === undefined) storage.set(LAUNCH_COUNT_KEY, 1)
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
  clearOutdatedPopupRecords()
  const storedPictures = storage.get<PopupPicture[]>(PICTURES_KEY) ?? []
  const shownIds = new Set(storedPictures.filter(({ isOpen }) => isOpen).map(({ id }) => id))
  const pictures = offeredPictures.map((picture) => ({ ...picture, isOpen: shownIds.has(picture.id) }))
  const shownCount = pictures.filter(({ isOpen }) => isOpen).length
  const launchCount = Number(storage.get(LAUNCH_COUNT_KEY)) || 0
  if (shownCount === launchCount) return undefined

  // Pictures that the server has withdrawn since this morning are still shown, after all others.
  const withdrawnPictures = storedPictures.filter(({ id }) => !pictures.some((picture) => picture.id === id))
  const popup = [...pictures, ...withdrawnPictures].find(({ id, isOpen }) => !isOpen && !failedIds?.has(id))
  if (!popup) return undefined
  return {
    popup,
    markAsShown() {
      popup.isOpen = true
      storage.set(PICTURES_KEY, pictures)
      if (!storage.get(DAY_KEY)) storage.set(DAY_KEY, getAllTime())
    },
  }
}
