/**
 * Reports what the user has read and watched, for how long, and how they had found it. Reports that fail aren't
 * repeated.
 */

import { contentSource } from '@/apis/contentSource'
import { completeLesson, studyDuration } from '@/apis/reports'
import { isAppInForeground } from '@/platform/appState'

export type StudyKind = 'article' | 'video' | 'publicLecture' | 'course' | 'audio'

/** Reports that the user has read, watched or listened to something until its end. */
export async function upStudentTime(contentId: string | number, kind: StudyKind): Promise<void> {
  await completeLesson({ pkId: contentId, type: kind }).catch(() => undefined)
}

export const MIN_REPORTED_SECONDS = 60

/** How long the user has been on pages with a timer. If a page doesn't stop the timer, the next page continues it. */
let dwellSeconds = 0
let dwellTimer: ReturnType<typeof setInterval> | undefined

/** Starts to count the time that the user spends on a page, or continues. `cancelTimer` reports the time. */
export function pageDwellTime() {
  clearInterval(dwellTimer)
  dwellTimer = setInterval(() => {
    // In the background the timer continues, although the user isn't reading.
    if (isAppInForeground()) dwellSeconds++
  }, 1000)
}

/** Stops the timer and reports the time. A time of less than a minute is dropped. */
export async function cancelTimer(): Promise<void> {
  clearInterval(dwellTimer)
  const duration = dwellSeconds
  // Reset before the report is sent: a page that is closed calls this twice, and would report the same time again.
  dwellSeconds = 0
  if (duration >= MIN_REPORTED_SECONDS) await studyDuration({ duration }).catch(() => undefined)
}

/**
 * Call this when the page of an item opens. If the user has found the item by a search or as a gift, that is already
 * stored, and stays. Otherwise, what is stored belongs to another item, and is replaced.
 */
export function setSubTypeOfResource(contentId: string | number) {
  const isStoredForItem = String(contentSource.get()?.pkId) === String(contentId)
  if (!isStoredForItem) contentSource.set({ subTypeOfResource: '', pkId: contentId })
}
