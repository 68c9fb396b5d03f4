import { publish, type Kind, type Piece } from '../lessons/content'
import { teamColumns, type TeamColumn, type TeamCourse } from './columns'

/** The courses and videos of team columns, in the form of all other lessons, so that users can play them and comment on them. */

const toPiece = (kind: Kind, column: TeamColumn, { age, ...text }: Omit<TeamCourse, 'stage'>): Piece => ({
  ...publish(kind, [{ ...text, expert: column.expert }], 0, age)[0],
  free: Boolean(text.free),
  columnId: column.id,
  columnName: column.title,
})

/** The oldest lesson is the first, also in `teamVideos`. */
export const teamLessons = teamColumns.flatMap((column) =>
  column.courses.map((course) => ({ ...toPiece('course', column, course), stage: course.stage })),
)
export const teamVideos = teamColumns.flatMap((column) => column.videos.map((video) => toPiece('video', column, video)))

export const findTeamLesson = (id: number | string) => teamLessons.find((one) => one.id === Number(id))
export const findTeamVideo = (id: number | string) => teamVideos.find((one) => one.id === Number(id))

export const getPublished = <P extends Piece>(pieces: P[], columnId: number | undefined) =>
  pieces.filter((one) => one.columnId === columnId && one.onShelf)
