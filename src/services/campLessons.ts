/**
 * Tells the server what users do with the lessons of a training camp. Each lesson is locked until the user has finished
 * the one before. In the server's fields, a lesson is called `course`.
 */

import { isRejection } from '@/apis/http'
import { countCampShare, completeCampLesson } from '@/apis/reports'
import { createAttemptStore, type AttemptStore } from './attempts'

type Id = number | string

/**
 * Holds the lesson that the user finished last, until the server has confirmed it. Call this each time instead of
 * keeping the store, because it belongs to the user who is logged in at the moment.
 */
const createUnconfirmedLessonStore = () => createAttemptStore<Id>('campLesson')

/** Tells the server that the user has finished a lesson. The server then unlocks the next one. */
export async function reportFinishedCampLesson(lessonId: Id): Promise<void> {
  const store = createUnconfirmedLessonStore()
  store.set({ content: lessonId, sentAt: Date.now() })
  try {
    await completeCampLesson({ courseId: lessonId })
    clearUnlessReplaced(store, lessonId)
  } catch (error) {
    // The server would reject the report again, so there is no point in repeating it.
    if (isRejection(error)) clearUnlessReplaced(store, lessonId)
    throw error
  }
}

/** Clears the store, unless the user has finished another lesson meanwhile, which the server hasn't confirmed yet. */
function clearUnlessReplaced(store: AttemptStore<Id, unknown>, lessonId: Id) {
  if (store.get()?.content === lessonId) store.clear()
}

/**
 * Repeats a report that may not have reached the server. Call it before loading the list of lessons. Without the
 * report, the next lesson is still locked there, and the user would have to watch the last one again.
 */
export async function retryCampLessonReport(): Promise<void> {
  const unconfirmedLesson = createUnconfirmedLessonStore().get()
  if (unconfirmedLesson) await reportFinishedCampLesson(unconfirmedLesson.content).catch(() => undefined)
}

/** What the user shares: a training camp, one of its stages, or a lesson of that stage. */
export type SharedCamp = {
  trainingId: Id
  stageId?: Id
  courseId?: Id
}

/** Counts a share for the camp. Never rejects. */
export const addZarvicTrainingShareCount = (camp: SharedCamp) => countCampShare(camp).catch(() => undefined)
