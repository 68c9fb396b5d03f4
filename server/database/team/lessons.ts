/**
 * The courses and videos of team columns, converted to the type that all lessons have. So users can play them and
 * comment on them as with any other lesson.
 */

import { createLesson } from '../lessons/createLesson'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { teamColumns, type SeedTeamLesson, type TeamColumn } from './columnSeeds'

// The lessons of each column are sorted, the oldest first.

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

function toLesson(kind: LessonKind, column: TeamColumn, seed: SeedTeamLesson): Lesson {
  const lesson = createLesson(kind, { ...seed, expertId: column.coachId }, { ageInDays: seed.ageInDays })
  // `createLesson` takes all of these lessons for free ones, because they have no price: they are only sold together with
  // their column.
  return { ...lesson, isFree: Boolean(seed.isFree), columnId: column.id, columnName: column.title }
}

export const findTeamCourse = (id: number | string) => teamCourses.find((course) => course.id === Number(id))
export const findTeamVideo = (id: number | string) => teamVideos.find((video) => video.id === Number(id))

/** Returns the lessons of a column without those that were withdrawn or aren't finished yet. */
export const getPublishedLessons = <L extends Lesson>(lessons: L[], columnId: number | undefined) =>
  lessons.filter((lesson) => lesson.columnId === columnId && lesson.isPublished)
