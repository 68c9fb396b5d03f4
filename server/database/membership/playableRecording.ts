import type { Database } from '../../core/database'
import type { User } from '../../core/users'
import type { Lesson } from '../lessons/lesson'
import { canStudy } from './ownership'

/** The duration of the files in `media/samples`. */
const SAMPLE_SECONDS = 15

/**
 * Returns the recording of a lesson that the user can play. If the user can't study the lesson, this is a short sample.
 */
export function getPlayableRecording(
  db: Database,
  user: User | undefined,
  lesson: Lesson,
): Pick<Lesson, 'audioPath' | 'audioSeconds'> {
  const { audioPath, audioSeconds } = lesson
  if (!audioPath || canStudy(db, user, lesson)) return { audioPath, audioSeconds }
  return { audioPath: audioPath.replace('/media/', '/media/samples/'), audioSeconds: SAMPLE_SECONDS }
}
