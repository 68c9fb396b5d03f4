import { FORUM } from '../world/circle/forums'
import { readers } from '../world/circle/people'
import { shownPosts } from '../world/circle/posts'
import { seeded } from '../core/members'
import { HOUR } from '../core/time'
import { slice } from '../core/world'

const TRAINING = { MINUTE: 1, STORY: 2 } as const

/** Somebody has practised speaking, in the care of a coach. */
export interface Training {
  id: number
  userId: number
  coachId: number
  type: (typeof TRAINING)[keyof typeof TRAINING]
  seconds: number
  time: number
  /** The homework that came of it. */
  postId?: number
}

const MEMBERS_IN_CARE = [1, 2, 3, 4, 5, 8]

/** The first member coaches more people than fit on a page, and the keenest of them has more trainings than that. */
export const trainings = slice((world): Training[] => {
  const trainees = [...MEMBERS_IN_CARE.map((place) => seeded(world, place)), ...readers.slice(0, 30)]
  return trainees.flatMap(({ userId }, i) => {
    const homework = shownPosts(world).filter((post) => post.userId === userId && post.forumId === FORUM.HOMEWORK)
    return Array.from({ length: i ? 1 + ((i * 5) % 7) : 34 }, (_, n) => {
      const story = (i + n) % 3 === 2
      return {
        id: (i + 1) * 100 + n,
        userId,
        coachId: seeded(world, 0).userId,
        type: story ? TRAINING.STORY : TRAINING.MINUTE,
        seconds: (story ? 170 : 52) + ((i * 7 + n * 11) % 40),
        time: Math.round(world.now() - (1.37 + i * 3.11 + n * 25.3) * HOUR),
        postId: n % 2 ? undefined : homework[n / 2]?.postId,
      }
    })
  })
})
