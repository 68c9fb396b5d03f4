import { completeLesson, studyDuration } from '@/apis/listening'
import { appShown } from '@/platform/appState'
import { storage } from '@/platform/storage'

/** What members have read and watched, and for how long. A report that fails is dropped. */

export type StudyKind = 'article' | 'video' | 'publicLecture' | 'course' | 'audio'

/** Somebody read to the end, or watched it. */
export async function upStudentTime(pkId: string | number, type: StudyKind): Promise<void> {
  await completeLesson({ pkId, type }).catch(() => undefined)
}

const SHORTEST = 60
/** One count for the whole app: a page that starts it goes on from another page's count. */
let seconds = 0
let timer: ReturnType<typeof setInterval> | undefined

export function pageDwellTime() {
  clearInterval(timer)
  timer = setInterval(() => {
    if (appShown()) seconds++ // timers go on in the pocket, where nobody studies a page
  }, 1000)
}

/** Stops the count and reports it when it is worth it. */
export async function cancelTimer(): Promise<void> {
  clearInterval(timer)
  // Taken before it is sent: a page that hides while it leaves would report the same time twice.
  const duration = seconds
  seconds = 0
  if (duration >= SHORTEST) await studyDuration({ duration }).catch(() => undefined)
}

/** A detail page opens an item: how the member came to it (a search, a gift) stays known for this item only. */
export function setSubTypeOfResource(pkId: string | number) {
  const known = storage.get<{ pkId?: string | number }>('subTypeOfResource')
  if (String(known?.pkId) !== String(pkId)) storage.set('subTypeOfResource', { subTypeOfResource: '', pkId })
}
