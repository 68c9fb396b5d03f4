import type { Database } from '../core/database'
import { FORUM } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { createSeedPost, type SeedPost } from '../database/circle/seedPosts'
import { columnHomework } from './columnHomework'
import { describeLesson, HOMEWORK_TARGETS } from './homeworkTargets'
import { otherHomework } from './otherHomework'

/** Homework in the seed data: a post in which a user tells how they have tried at home what a lesson recommends. */
export interface SeedHomework extends Omit<SeedPost, 'forumId' | 'minutesAgo' | 'topic' | 'shareCount'> {
  lessonKind: keyof typeof HOMEWORK_TARGETS
  lessonId: number
  /** Less than the age of the lesson. */
  hoursAgo: number
  teacherComment?: string
}

// Each post has the first id of its list plus its position there. Tests and links rely on these ids.
const FIRST_COLUMN_HOMEWORK_ID = 90_001
const FIRST_OTHER_HOMEWORK_ID = 70_001

const allHomework: Array<SeedHomework & { postId: number }> = [
  ...columnHomework.map(({ courseId, ...homework }, index) => ({
    ...homework,
    postId: FIRST_COLUMN_HOMEWORK_ID + index,
    lessonKind: 'course' as const,
    lessonId: courseId,
  })),
  ...otherHomework.map((homework, index) => ({ ...homework, postId: FIRST_OTHER_HOMEWORK_ID + index })),
]

const LIKES_PER_SHARE = 12

export const createSeedHomework = (db: Database): Post[] =>
  allHomework.map(({ postId, lessonKind, lessonId, hoursAgo, ...homework }) => {
    const { lessonType, findById } = HOMEWORK_TARGETS[lessonKind]
    const seedPost: SeedPost = {
      ...homework,
      forumId: FORUM.HOMEWORK,
      minutesAgo: hoursAgo * 60,
      shareCount: Math.floor(homework.likeCount / LIKES_PER_SHARE),
    }
    const topic = describeLesson(lessonType, findById(lessonId)!)
    // Only the team sees homework under its lessons: it isn't in the lists of the learning circle.
    const isUnlisted = lessonKind === 'team' || lessonKind === 'teamVideo'
    return { ...createSeedPost(db, postId, seedPost, topic), isUnlisted }
  })

/** Returns the comments of teachers on the seed homework, by the id of the post. */
export function createSeedTeacherComments(): Map<number, string> {
  const comments = new Map<number, string>()
  for (const { postId, teacherComment } of allHomework) {
    if (teacherComment) comments.set(postId, teacherComment)
  }
  return comments
}
