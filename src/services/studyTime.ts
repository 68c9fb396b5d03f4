import { contentSource } from '@/apis/contentSource'
import { completeLesson, studyDuration } from '@/apis/reports'
import { isAppInForeground } from '@/platform/appState'

/** Tells the server what the user has read and watched, and for how long. A report that fails is dropped. */

export type StudyKind = 'article' | 'video' | 'publicLecture' | 'course' | 'audio'

/** For content that the user has read, watched or listened to until its end. */
export async function upStudentTime(pkId: string | number, type: StudyKind): Promise<void> {
  await completeLesson({ pkId, type }).catch(() => undefined)
}

const MIN_REPORTED_SECONDS = 60
/** How long the user has been on pages with a timer, since the last report. All these pages share one count. */
let seconds = 0
let timer: ReturnType<typeof setInterval> | undefined

/** Starts the timer, or goes on with the count of the page before. */
export function pageDwellTime() {
  clearInterval(timer)
  timer = setInterval(() => {
    // In the background the timer goes on, although the user isn't reading.
    if (isAppInForeground()) seconds++
  }, 1000)
}

/** Stops the timer and reports the time, unless it is too short. */
export async function cancelTimer(): Promise<void> {
  clearInterval(timer)
  // Reset before the report is sent: a page that is closed calls this twice, and would report the same time again.
  const duration = seconds
  seconds = 0
  if (duration >= MIN_REPORTED_SECONDS) await studyDuration({ duration }).catch(() => undefined)
}

/**
 * For detail pages that open an item. The phone stores how the user came to an item (by a search, by a gift), and this
 * removes that record if it belongs to another item.
 */
export function setSubTypeOfResource(pkId: string | number) {
  const isSameItem = String(contentSource.get()?.pkId) === String(pkId)
  if (!isSameItem) contentSource.set({ subTypeOfResource: '', pkId })
}
