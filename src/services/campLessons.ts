/**
 * Tells the server what users do with the lessons of a training camp. Each lesson is locked until the user has finished
 * the one before. In the server's fields, a lesson is called `course`.
 */

import { isRejection } from '@/apis/http'
import { countCampShare, completeCampLesson } from '@/apis/reports'
import { createAttemptStore } from './attempts'

type LessonId = number | string

/**
 * Holds the lesson that the user finished last, until the server has confirmed it. Created for each use, since it
 * belongs to the user who is logged in.
 */
const createUnconfirmedLessonStore = () => createAttemptStore<LessonId>('campLesson')

/** Tells the server that the user has finished a lesson. The server then unlocks the next one. */
export async function reportFinishedCampLesson(lessonId: LessonId): Promise<void> {
  const store = createUnconfirmedLessonStore()
  store.set({ content: lessonId, sentAt: Date.now() })
  function clearStore() {
    // The user may have finished another lesson meanwhile, which the server hasn't confirmed yet.
    if (store.get()?.content === lessonId) store.clear()
  }
  try {
    await completeCampLesson({ courseId: lessonId })
    clearStore()
  } catch (error) {
    if (isRejection(error)) clearStore()
    throw error
  }
}

/**
 * Repeats a report that may not have reached the server. Call it before loading the list of lessons: otherwise the next
 * lesson is still locked there, and the user would have to watch the last one again.
 */
export async function retryCampLessonReport(): Promise<void> {
  const unconfirmedLesson = createUnconfirmedLessonStore().get()
  if (unconfirmedLesson) await reportFinishedCampLesson(unconfirmedLesson.content).catch(() => undefined)
}

/** What the user shares: a training camp, one of its stages, or a lesson of that stage. */
export interface SharedCamp {
  trainingId: string | number
  stageId?: string | number
  courseId?: string | number
}

/** Counts a share for the camp. Never rejects. */
export const addZarvicTrainingShareCount = (camp: SharedCamp) => countCampShare({ ...camp }).catch(() => undefined)
