/** Exercises in which trainees practice speaking. A coach follows the progress of each trainee. */

import { EXERCISE_TYPE } from '../../src/apis/records/coachExercises'
import type { CodeOf } from '../../src/utils/codes'
import { defineTable, type Database } from '../core/database'
import { HOUR } from '../core/time'
import { getSeedUser, type SeedUserKey } from '../core/users'
import { readers } from '../database/circle/people'
import { getHomeworkBy } from '../database/circle/posts'

export interface Exercise {
  id: number
  /** The trainee. */
  userId: number
  coachId: number
  type: CodeOf<typeof EXERCISE_TYPE>
  durationSeconds: number
  createdAt: number
  /** The post in the circle with which the trainee has handed in the exercise as homework. */
  postId?: number
}

const TRAINEES: SeedUserKey[] = ['teamLeader', 'customer', 'learner', 'salesperson', 'videoSharer', 'newcomer']

/** These trainees are people without an account. They make the list of trainees longer than one page. */
const EXTRA_TRAINEE_COUNT = 30

/** More exercises than fit on one page of the list. */
const EXERCISES_OF_FIRST_TRAINEE = 34

/** The coach of all trainees is the user `main`. */
export const getExercises = defineTable((db): Exercise[] => {
  const trainees = [...TRAINEES.map((key) => getSeedUser(db, key)), ...readers.slice(0, EXTRA_TRAINEE_COUNT)]
  return trainees.flatMap(({ userId }, traineeIndex) => createSeedExercises(db, userId, traineeIndex))
})

function createSeedExercises(db: Database, userId: number, traineeIndex: number): Exercise[] {
  const homeworkPosts = getHomeworkBy(db, userId)
  const count = traineeIndex === 0 ? EXERCISES_OF_FIRST_TRAINEE : 1 + (traineeIndex % 7)

  return Array.from({ length: count }, (_, index): Exercise => {
    const isStory = index % 3 === 2
    // About one exercise a day. The trainees practice at different times.
    const hoursAgo = 1 + traineeIndex + index * 25
    // Every second exercise has homework, as long as the trainee has posts for it.
    const homeworkPost = index % 2 === 0 ? homeworkPosts[index / 2] : undefined
    return {
      id: (traineeIndex + 1) * 100 + index,
      userId,
      coachId: getSeedUser(db, 'main').userId,
      type: isStory ? EXERCISE_TYPE.STORY : EXERCISE_TYPE.ONE_MINUTE,
      durationSeconds: (isStory ? 170 : 52) + index,
      createdAt: db.now() - hoursAgo * HOUR,
      postId: homeworkPost?.postId,
    }
  })
}
