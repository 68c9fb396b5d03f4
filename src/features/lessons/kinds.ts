import type { DetailRecord, CourseRecord } from '@/apis/records/lessons'
import type { StudyKind } from '@/services/studyTime'

/** All in which the pages of the different lessons differ. */
export interface DetailKind<R extends DetailRecord> {
  path: string
  /** What its page calls the lesson's id. */
  id: string
  /** How the player numbers it. */
  play: number
  /** How shares count it. */
  resource: number
  /** Where its messages stand. */
  messages: { type: number; resourceType: number }
  board: string
  /** What a member writes under it, and under which word it is sent. */
  write: { title: string; type: string }
  favourite: string
  mark: StudyKind
  face(record: R): Face
}

export interface Face {
  title: string
  picture?: string
  html?: string
  by?: string
}

const course: DetailKind<CourseRecord> = {
  path: 'pages/home/courseDetail/CourseDetail',
  id: 'courseId',
  play: 1,
  resource: 1,
  messages: { type: 3, resourceType: 1 },
  board: '学员作业',
  write: { title: '写作业', type: 'course' },
  favourite: 'course',
  mark: 'article', // the server counts a course that was read as an article
  face: ({ courseTitle, courseLogo, courseContent, publisherName = '', expertName = '', writerId }) => ({
    title: courseTitle,
    picture: courseLogo,
    html: courseContent,
    by: Number(writerId) === 1 ? `${publisherName} ${expertName}`.trim() : publisherName,
  }),
}

export const kinds = { course }
