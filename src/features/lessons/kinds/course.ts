import type { CourseRecord } from '@/apis/records/lessons'
import { getCourseDetail } from '@/apis/study'
import { linkTo, orderOf, WITHDRAWN, type DetailKind, type Opened } from './kind'
import { commonOf } from './lesson'

const path = 'pages/home/courseDetail/CourseDetail'
export const PLATFORM = 1

/** `PLATFORM` for its own columns, else the teacher. An opener only guesses; the record knows. */
export const teacherOf = ({ record, query }: Opened<CourseRecord>) =>
  Number(record?.writerId ?? (query.teacher || PLATFORM))

export const course: DetailKind<CourseRecord> = {
  path,
  ids: ['courseId'],
  load: ({ id }) => getCourseDetail({ courseId: id }),
  lessonOf(record) {
    const common = commonOf(record)
    const { publisherName = '', expertName = '', writerId, videoAddress, videoM3u8Url, videoLogo } = record
    const name = Number(writerId) === PLATFORM ? `${publisherName} ${expertName}`.trim() : publisherName
    return {
      ...common,
      title: record.courseTitle,
      picture: record.courseLogo,
      film: videoAddress ? { address: videoAddress, stream: videoM3u8Url, poster: videoLogo } : undefined,
      publisher: { ...common.publisher, name },
      sound: record,
      texts: [{ html: record.courseContent }],
      reading: record.recommendReadPojoList,
    }
  },
  reloads: 'onReturn',
  withdrawn: WITHDRAWN,
  play: 1,
  neighbours: (opened) => ({ teacher: teacherOf(opened), order: orderOf(opened.query) }),
  board: '学员作业',
  posts: { type: 3, resourceType: 1 },
  mark: 'article', // the server counts a course that was read as an article
  write: { title: '写作业', type: 'course', more: (opened) => ({ teacher: teacherOf(opened) }) },
  favourite: 'course',
  shared: (opened) => ({
    path: linkTo(path, { courseId: opened.id, teacher: teacherOf(opened) }),
    resource: { resourceId: opened.id, resourceType: 1 },
  }),
}
