/** Exercises in which trainees practice speaking. A coach follows the progress of each trainee. */

import { EXERCISE_TYPE } from '../../src/apis/records/coachExercises'
import { defineTable, type Database } from '../core/database'
import { HOUR } from '../core/time'
import { getSeedUser } from '../core/users'
import { FORUM } from '../database/circle/forums'
import { readers } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'

export interface Exercise {
  id: number
  /** The trainee. */
  userId: number
  coachId: number
  /** One of `EXERCISE_TYPE`. */
  type: number
  durationSeconds: number
  createdAt: number
  /** The post in the circle with which the trainee has handed in the exercise as homework. */
  postId?: number
}

/** The positions of these users in the seed data. Any users except for the coach would do. */
const TRAINEE_USERS = [1, 2, 3, 4, 5, 8]
/** People without an account, who make the list of trainees longer than one page. */
const TRAINEE_READER_COUNT = 30
/** More exercises than fit on one page of the list. */
const FIRST_TRAINEE_EXERCISE_COUNT = 34

/** The coach of all trainees is the user `main`. */
export const getExercises = defineTable((db): Exercise[] => {
  const trainees = [...TRAINEE_USERS.map((key) => getSeedUser(db, key)), ...readers.slice(0, TRAINEE_READER_COUNT)]
  return trainees.flatMap(({ userId }, traineeIndex) => createSeedExercises(db, userId, traineeIndex))
})

/**
 * The numbers in these formulas have no meaning. They only make the exercises of the trainees differ. Tests rely on how
 * many exercises and stories the first trainee has.
 */
function createSeedExercises(db: Database, userId: number, traineeIndex: number): Exercise[] {
  const homeworkPosts = getVisiblePosts(db).filter((post) => post.userId === userId && post.forumId === FORUM.HOMEWORK)
  const count = traineeIndex === 0 ? FIRST_TRAINEE_EXERCISE_COUNT : 1 + ((traineeIndex * 5) % 7)

  return Array.from({ length: count }, (_, index): Exercise => {
    const isStory = (traineeIndex + index) % 3 === 2
    const minSeconds = isStory ? 170 : 52
    const hoursAgo = 1.37 + traineeIndex * 3.11 + index * 25.3
    // Every second exercise has homework, as long as the trainee has posts for it.
    const homeworkPost = index % 2 === 0 ? homeworkPosts[index / 2] : undefined
    return {
      id: (traineeIndex + 1) * 100 + index,
      userId,
      coachId: getSeedUser(db, 'main').userId,
      type: isStory ? EXERCISE_TYPE.STORY : EXERCISE_TYPE.MINUTE,
      durationSeconds: minSeconds + ((traineeIndex * 7 + index * 11) % 40),
      createdAt: Math.round(db.now() - hoursAgo * HOUR),
      postId: homeworkPost?.postId,
    }
  })
}
