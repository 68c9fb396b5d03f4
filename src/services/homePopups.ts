import type { PopupPicture } from '@/apis/records/home'
import { defineStoredRecord } from '@/platform/storedValue'
import { getToday } from '@/utils/dates'

/** What the phone stores about the pop-up pictures of the home tab, which uses it to choose the next one. */
interface PopupRecord {
  /** The pictures of the day, with `isOpen` for those that the user has seen. */
  pictures: PopupPicture[]
  /** The day to which the record refers, such as "2025-05-06". Missing until the first picture has been shown. */
  day: string
  /** How often the app was started that day. */
  launchCount: number
}
export const popupRecord = defineStoredRecord<PopupRecord>({
  pictures: 'newPopupPicturesList',
  day: 'homePopupDate',
  launchCount: 'appPopupOpenTimes',
})

export function clearOutdatedPopupRecord() {
  const { day } = popupRecord.get()
  const isOutdated = day && getToday() > day
  if (isOutdated) popupRecord.remove('pictures', 'day', 'launchCount')
}

/** Counts how often the app was started today. The home tab shows one pop-up picture per start. */
export function countAppLaunch() {
  clearOutdatedPopupRecord()
  const launchCount = Number(popupRecord.get().launchCount) || 0
  popupRecord.update({ launchCount: launchCount + 1 })
}

// The platform's name for this function.
export { countAppLaunch as frequency }
