import { isRejection } from '@/apis/http'
import { countCampShare, completeCampLesson } from '@/apis/reports'
import { createAttemptStore } from './attempts'

/**
 * Tells the server what users do with the lessons of a training camp. A camp is a course in stages: each lesson is
 * locked until the user has finished the one before.
 */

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

/** What the user shares: a training camp, one of its stages, or a lesson of that stage. */
export interface SharedCamp {
  trainingId: string | number
  stageId?: string | number
  courseId?: string | number
}

/** Counts a share for the camp. Never rejects. */
export const addZarvicTrainingShareCount = (camp: SharedCamp) => countCampShare({ ...camp }).catch(() => undefined)
