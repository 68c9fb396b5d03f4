import { createLesson } from '../lessons/createLesson'
import type { Lesson, LessonKind } from '../lessons/lesson'
import { teamColumns, type TeamColumn, type TeamCourse } from './columns'

/** The courses and videos of team columns, in the form of all other lessons, so that users can play them and comment on them. */

const toLesson = (kind: LessonKind, column: TeamColumn, { age, ...seed }: Omit<TeamCourse, 'stage'>): Lesson => ({
  ...createLesson(kind, { ...seed, expertId: column.expert }, { ageInDays: age }),
  isFree: Boolean(seed.isFree),
  columnId: column.id,
  columnName: column.title,
})

/** The oldest lesson is the first, also in `teamVideos`. */
export const teamLessons = teamColumns.flatMap((column) =>
  column.courses.map((course) => ({ ...toLesson('course', column, course), stage: course.stage })),
)
export const teamVideos = teamColumns.flatMap((column) =>
  column.videos.map((video) => toLesson('video', column, video)),
)

export const findTeamLesson = (id: number | string) => teamLessons.find((lesson) => lesson.id === Number(id))
export const findTeamVideo = (id: number | string) => teamVideos.find((video) => video.id === Number(id))

export const getPublished = <L extends Lesson>(lessons: L[], columnId: number | undefined) =>
  lessons.filter((lesson) => lesson.columnId === columnId && lesson.isPublished)
