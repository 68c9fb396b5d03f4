import { isRefusal } from '@/apis/http'
import { completeCampLesson } from '@/apis/listening'
import { attemptAt, endAttempt, noteAttempt } from './attempts'

/** The last lesson of a training camp that was watched or heard to its end, until the server knows of it. */
const FINISHED = 'campLesson'

/** Opens the next lesson on the server. */
export async function finishCampLesson(courseId: number | string): Promise<void> {
  noteAttempt(FINISHED, { what: courseId, since: Date.now() })
  try {
    await completeCampLesson({ courseId })
    endAttempt(FINISHED)
  } catch (error) {
    if (isRefusal(error)) endAttempt(FINISHED)
    throw error
  }
}

/** Nobody watches a film twice because the server didn't hear of it: it hears of it before it lists the lessons. */
export async function finishLateLesson(): Promise<void> {
  const late = attemptAt<number | string, undefined>(FINISHED)
  if (late) await finishCampLesson(late.what).catch(() => undefined)
}
