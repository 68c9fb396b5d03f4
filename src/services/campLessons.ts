import { isRejection } from '@/apis/http'
import { completeCampLesson } from '@/apis/listening'
import { createAttemptStore } from './attempts'

/** Keeps the last lesson of a training camp that the user finished, until the server has confirmed it. */
const getUnconfirmedLesson = () => createAttemptStore<number | string>('campLesson')

/** Tells the server that the user has finished a lesson. The server then unlocks the next one. */
export async function reportFinishedCampLesson(courseId: number | string): Promise<void> {
  const unconfirmedLesson = getUnconfirmedLesson()
  unconfirmedLesson.set({ content: courseId, sentAt: Date.now() })
  try {
    await completeCampLesson({ courseId })
    unconfirmedLesson.clear()
  } catch (error) {
    if (isRejection(error)) unconfirmedLesson.clear()
    throw error
  }
}

/**
 * Repeats a report that may not have reached the server. Call it before loading the list of lessons: otherwise the next
 * lesson is still locked there, and the user would have to watch the last one again.
 */
export async function retryCampLessonReport(): Promise<void> {
  const lesson = getUnconfirmedLesson().get()
  if (lesson) await reportFinishedCampLesson(lesson.content).catch(() => undefined)
}
