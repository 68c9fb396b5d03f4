import { publish, type Kind, type Piece } from '../lessons/content'
import { teamColumns, type TeamColumn, type TeamCourse } from './columns'

/** The courses and videos of team columns as pieces, so that they can be played and written under. */

const pieceIn = (kind: Kind, column: TeamColumn, { age, ...text }: Omit<TeamCourse, 'stage'>): Piece => ({
  ...publish(kind, [{ ...text, expert: column.expert }], 0, age)[0],
  free: Boolean(text.free),
  columnId: column.id,
  columnName: column.title,
})

/** Both from old to new. */
export const teamLessons = teamColumns.flatMap((column) =>
  column.courses.map((course) => ({ ...pieceIn('course', column, course), stage: course.stage })),
)
export const teamVideos = teamColumns.flatMap((column) => column.videos.map((video) => pieceIn('video', column, video)))

export const teamLessonOf = (id: number | string) => teamLessons.find((one) => one.id === Number(id))
export const teamVideoOf = (id: number | string) => teamVideos.find((one) => one.id === Number(id))

export const offeredIn = <P extends Piece>(pieces: P[], columnId: number | undefined) =>
  pieces.filter((one) => one.columnId === columnId && one.onShelf)
