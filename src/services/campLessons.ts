import { isRefusal } from '@/apis/http'
import { completeCampLesson } from '@/apis/listening'
import { doubtAbout } from './attempts'

/** The last lesson of a training camp that was watched or heard to its end, until the server knows of it. */
const finished = () => doubtAbout<number | string>('campLesson')

/** Opens the next lesson on the server. */
export async function finishCampLesson(courseId: number | string): Promise<void> {
  const doubt = finished()
  doubt.set({ what: courseId, since: Date.now() })
  try {
    await completeCampLesson({ courseId })
    doubt.clear()
  } catch (error) {
    if (isRefusal(error)) doubt.clear()
    throw error
  }
}

/** Nobody watches a film twice because the server didn't hear of it: it hears of it before it lists the lessons. */
export async function finishLateLesson(): Promise<void> {
  const late = finished().get()
  if (late) await finishCampLesson(late.what).catch(() => undefined)
}
