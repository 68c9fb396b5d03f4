import type { Database } from '../core/database'
import { FORUM } from '../database/circle/forums'
import type { Post } from '../database/circle/post'
import { createSeedPost, type SeedPost } from '../database/circle/seedPosts'
import { courseHomework } from './courseHomework'
import { lessonHomework } from './lessonHomework'
import { createAboutLesson, HOMEWORK_TARGETS } from './lessonKinds'

/** A post in the seed data that a user has written under a lesson. */
export interface SeedHomework extends Omit<SeedPost, 'forumId' | 'minutesAgo' | 'about'> {
  lessonKind: keyof typeof HOMEWORK_TARGETS
  lessonId: number
  hoursAgo: number
  isUnlisted?: true
  /** What a teacher has answered. */
  teacherComment?: string
}

// The ids are fixed, so that tests and links can rely on them.
const FIRST_COURSE_HOMEWORK_ID = 90_001
const FIRST_LESSON_HOMEWORK_ID = 70_001

function createHomework(db: Database, postId: number, homework: SeedHomework): Post {
  const { lessonKind, lessonId, hoursAgo, isUnlisted, likeCount } = homework
  const about = createAboutLesson(HOMEWORK_TARGETS[lessonKind], lessonId)
  const shareCount = Math.floor(likeCount / 12)
  const seed = { ...homework, forumId: FORUM.HOMEWORK, minutesAgo: hoursAgo * 60, shareCount }
  return { ...createSeedPost(db, postId, seed, about), isUnlisted }
}

export const createSeedHomework = (db: Database): Post[] => [
  ...courseHomework.map(({ courseId, ...homework }, index) =>
    createHomework(db, FIRST_COURSE_HOMEWORK_ID + index, { ...homework, lessonKind: 'course', lessonId: courseId }),
  ),
  ...lessonHomework.map((homework, index) => createHomework(db, FIRST_LESSON_HOMEWORK_ID + index, homework)),
]

/** The comments of teachers on the seed homework, by the id of the post. */
export const createSeedTeacherComments = () =>
  new Map(
    lessonHomework.flatMap(({ teacherComment }, index): Array<[postId: number, comment: string]> =>
      teacherComment ? [[FIRST_LESSON_HOMEWORK_ID + index, teacherComment]] : [],
    ),
  )
