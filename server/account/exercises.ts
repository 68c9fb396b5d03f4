import { EXERCISE_TYPE } from '../../src/apis/records/coachExercises'
import { defineTable, type Database } from '../core/database'
import { HOUR } from '../core/time'
import { getSeedUser } from '../core/users'
import { FORUM } from '../database/circle/forums'
import { readers } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'

/** Exercises in which trainees practice speaking. A coach follows the progress of each trainee. */

export interface Exercise {
  id: number
  /** The trainee. */
  userId: number
  coachId: number
  type: number
  seconds: number
  createdAt: number
  /** The trainee's homework about the exercise. */
  postId?: number
}

const SEED_TRAINEES = [1, 2, 3, 4, 5, 8]
const SEED_READER_COUNT = 30
/** More exercises than fit on one page of the list. */
const FIRST_TRAINEE_EXERCISE_COUNT = 34

/** The coach of all trainees is the user `main`. */
export const getExercises = defineTable((db): Exercise[] => {
  const trainees = [...SEED_TRAINEES.map((key) => getSeedUser(db, key)), ...readers.slice(0, SEED_READER_COUNT)]
  return trainees.flatMap(({ userId }, traineeIndex) => createSeedExercises(db, userId, traineeIndex))
})

/** The number, the lengths and the times of the exercises are made up from the trainee's index. */
function createSeedExercises(db: Database, userId: number, traineeIndex: number): Exercise[] {
  const isHomework = (post: { userId: number; forumId: number }) =>
    post.userId === userId && post.forumId === FORUM.HOMEWORK
  const homework = getVisiblePosts(db).filter(isHomework)
  const count = traineeIndex === 0 ? FIRST_TRAINEE_EXERCISE_COUNT : 1 + ((traineeIndex * 5) % 7)

  return Array.from({ length: count }, (_, index): Exercise => {
    const isStory = (traineeIndex + index) % 3 === 2
    const minSeconds = isStory ? 170 : 52
    const hoursAgo = 1.37 + traineeIndex * 3.11 + index * 25.3
    const hasHomework = index % 2 === 0
    return {
      id: (traineeIndex + 1) * 100 + index,
      userId,
      coachId: getSeedUser(db, 'main').userId,
      type: isStory ? EXERCISE_TYPE.STORY : EXERCISE_TYPE.MINUTE,
      seconds: minSeconds + ((traineeIndex * 7 + index * 11) % 40),
      createdAt: Math.round(db.now() - hoursAgo * HOUR),
      postId: hasHomework ? homework[index / 2]?.postId : undefined,
    }
  })
}
