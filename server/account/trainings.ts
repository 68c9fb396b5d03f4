import { FORUM } from '../database/circle/forums'
import { readers } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'
import { getSeedUser } from '../core/users'
import { HOUR } from '../core/time'
import { defineTable } from '../core/database'

const TRAINING_TYPE = { MINUTE: 1, STORY: 2 } as const

/** A trainee has practised speaking. */
export interface Training {
  id: number
  userId: number
  coachId: number
  type: (typeof TRAINING_TYPE)[keyof typeof TRAINING_TYPE]
  seconds: number
  time: number
  /** The homework that the trainee has written about it. */
  postId?: number
}

const SEED_TRAINEES = [1, 2, 3, 4, 5, 8]
/** The first trainee has more trainings than fit on a page. */
const FIRST_TRAINEE_COUNT = 34

/** All trainees belong to the first seed user. They are more than fit on a page, too. */
export const trainings = defineTable((db): Training[] => {
  const trainees = [...SEED_TRAINEES.map((key) => getSeedUser(db, key)), ...readers.slice(0, 30)]
  return trainees.flatMap(({ userId }, i) => {
    const homework = getVisiblePosts(db).filter((post) => post.userId === userId && post.forumId === FORUM.HOMEWORK)
    const trainingCount = i === 0 ? FIRST_TRAINEE_COUNT : 1 + ((i * 5) % 7)
    return Array.from({ length: trainingCount }, (_, n) => {
      const isStory = (i + n) % 3 === 2
      return {
        id: (i + 1) * 100 + n,
        userId,
        coachId: getSeedUser(db, 'main').userId,
        type: isStory ? TRAINING_TYPE.STORY : TRAINING_TYPE.MINUTE,
        seconds: (isStory ? 170 : 52) + ((i * 7 + n * 11) % 40),
        time: Math.round(db.now() - (1.37 + i * 3.11 + n * 25.3) * HOUR),
        postId: n % 2 ? undefined : homework[n / 2]?.postId,
      }
    })
  })
})
