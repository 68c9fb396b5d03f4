import { createLesson } from '../lessons/createLesson'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { teamColumns, type TeamColumn, type TeamVideoSeed } from './columnSeeds'

/**
 * The courses and videos of team columns, converted to the type that all lessons have. So users can play them and write
 * comments like for any other lesson.
 */

/** The oldest lesson of a column is the first, also in `teamVideos`. */
export const teamCourses = teamColumns.flatMap((column) =>
  column.courses.map((course) => ({
    ...toLesson('course', column, course),
    stage: course.stage,
    topic: course.topic,
  })),
)
export const teamVideos = teamColumns.flatMap((column) =>
  column.videos.map((video) => toLesson('video', column, video)),
)

function toLesson(kind: LessonKind, column: TeamColumn, seed: TeamVideoSeed): Lesson {
  const lesson = createLesson(kind, { ...seed, expertId: column.expertId }, { ageInDays: seed.ageInDays })
  // `createLesson` only knows the columns in `database/lessons`, and takes lessons that belong to none of these for
  // free.
  return { ...lesson, isFree: Boolean(seed.isFree), columnId: column.id, columnName: column.title }
}

export const findTeamCourse = (id: number | string) => teamCourses.find((course) => course.id === Number(id))
export const findTeamVideo = (id: number | string) => teamVideos.find((video) => video.id === Number(id))

/** Returns the lessons of a column without those that were withdrawn or aren't finished yet. */
export const getPublishedLessons = <L extends Lesson>(lessons: L[], columnId: number | undefined) =>
  lessons.filter((lesson) => lesson.columnId === columnId && lesson.isPublished)
