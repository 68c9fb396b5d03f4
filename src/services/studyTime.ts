/** Reports to the server what the user has studied, and for how long. Reports that fail aren't repeated. */

import { completeLesson, addToTotalStudyTime } from '@/apis/reports'
import { isAppInForeground } from '@/platform/appState'

export type StudyKind = 'article' | 'video' | 'publicLecture' | 'course' | 'audio'

/** Reports that the user has read, watched or listened to something until its end. */
async function reportCompletion(contentId: string | number, kind: StudyKind): Promise<void> {
  await completeLesson({ pkId: contentId, type: kind }).catch(() => undefined)
}

/** The server isn't told about shorter times. */
export const MIN_REPORTED_SECONDS = 60

/** How long the user has been on pages with a timer. If a page doesn't stop the timer, the next page continues it. */
let dwellSeconds = 0
let dwellTimer: ReturnType<typeof setInterval> | undefined

/** Starts to count the time that the user spends on a page, or continues. */
function startDwellTimer() {
  clearInterval(dwellTimer)
  dwellTimer = setInterval(() => {
    // In the background the timer continues, although the user isn't reading.
    if (isAppInForeground()) dwellSeconds++
  }, 1000)
}

async function stopDwellTimerAndReport(): Promise<void> {
  clearInterval(dwellTimer)
  const duration = dwellSeconds
  // Reset before the report is sent: a page that is closed calls this twice, and would report the same time again.
  dwellSeconds = 0
  if (duration >= MIN_REPORTED_SECONDS) await addToTotalStudyTime({ duration }).catch(() => undefined)
}

// The platform's names for these functions
export { reportCompletion as upStudentTime, startDwellTimer as pageDwellTime, stopDwellTimerAndReport as cancelTimer }
