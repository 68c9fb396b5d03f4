import type { Database } from '../core/database'
import { FORUM } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { createSeedPost, type SeedPost } from '../database/circle/seedPosts'
import { columnHomework } from './columnHomework'
import { createPostTopic, LESSON_SOURCES } from './lessonSources'
import { otherHomework } from './otherHomework'

/** A post of the seed data in which a user writes how the advice of a lesson has worked at home. */
export interface SeedHomework extends Omit<SeedPost, 'forumId' | 'minutesAgo' | 'topic' | 'shareCount'> {
  postId: number
  lessonSource: keyof typeof LESSON_SOURCES
  lessonId: number
  /** When the homework was written. This has to be after the publication of the lesson. */
  hoursAgo: number
  teacherComment?: string
}

const allHomework: SeedHomework[] = [
  ...columnHomework.map(({ courseId, ...homework }): SeedHomework => ({
    ...homework,
    lessonSource: 'course',
    lessonId: courseId,
  })),
  ...otherHomework,
]

/** The seed data contains no numbers of shares. Homework gets one share for this many likes. */
const LIKES_PER_SHARE = 12

export const createSeedHomework = (db: Database): Post[] =>
  allHomework.map(({ postId, lessonSource, lessonId, hoursAgo, ...homework }) => {
    const source = LESSON_SOURCES[lessonSource]
    const lesson = source.findById(lessonId)
    if (!lesson) throw new Error(`Homework ${postId} is about a lesson that doesn't exist.`)
    const seedPost: SeedPost = {
      ...homework,
      forumId: FORUM.HOMEWORK,
      minutesAgo: hoursAgo * 60,
      shareCount: Math.floor(homework.likeCount / LIKES_PER_SHARE),
    }
    const post = createSeedPost(db, postId, seedPost, createPostTopic(source, lesson))
    // Only the team can see the homework for its lessons, so the learning circle doesn't list it.
    const isUnlisted = lessonSource === 'team' || lessonSource === 'teamVideo'
    return { ...post, isUnlisted }
  })

/** Returns the comments of teachers on the seed homework, by the id of the post. */
export function createSeedTeacherComments(): Map<number, string> {
  const comments = new Map<number, string>()
  for (const { postId, teacherComment } of allHomework) {
    if (teacherComment) comments.set(postId, teacherComment)
  }
  return comments
}
