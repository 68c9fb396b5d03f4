import type { PopupPicture } from '@/apis/records/home'
import { storage } from '@/platform/storage'
import { forgetYesterday, popupRecords } from '@/services/launch'
import { getAllTime } from '@/utils/dates'

/** One picture a launch, each once a day, in the server's order. */

const { shown: SHOWN, day: DAY, launches: LAUNCHES } = popupRecords

/** The start-up counts the launches; a tab that opens without a count is the day's first. */
export function countThisLaunch() {
  if (storage.get(LAUNCHES) === undefined) storage.set(LAUNCHES, 1)
}

/** The picture that is due now, without those that are `lost`, and what makes it count as shown. */
export function choosePopup(
  offered: PopupPicture[],
  lost?: Set<number>,
): { popup: PopupPicture; countAsShown(): void } | undefined {
  forgetYesterday() // it may have ended while the app was open: the next picture waits for a launch
  const before = storage.get<PopupPicture[]>(SHOWN) ?? []
  const shown = new Set(before.filter(({ isOpen }) => isOpen).map(({ id }) => id))
  const list = offered.map((one) => ({ ...one, isOpen: shown.has(one.id) }))
  // What the server has taken back today still gets its turn, behind the others.
  const next = [...list, ...before.filter(({ id }) => !list.some((one) => one.id === id))].find(
    ({ id, isOpen }) => !isOpen && !lost?.has(id),
  )
  if (!next || list.filter(({ isOpen }) => isOpen).length === (Number(storage.get(LAUNCHES)) || 0)) return undefined
  return {
    popup: next,
    countAsShown() {
      next.isOpen = true
      storage.set(SHOWN, list)
      if (!storage.get(DAY)) storage.set(DAY, getAllTime())
    },
  }
}
