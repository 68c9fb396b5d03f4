import { getCourseDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { CourseRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { PLATFORM_WRITER_ID } from '../courseAccess'
import { toCommonFields } from './lesson'
import { COURSE_WITHDRAWN, getListOrder, type LessonContext, type LessonKind } from './lessonKind'

/**
 * Returns `PLATFORM_WRITER_ID`, or the id of the teacher whose course this is. Until the course is loaded, the id comes from
 * the query, where it may be missing or wrong.
 */
export const getWriterId = ({ record, query }: LessonContext<CourseRecord>) =>
  Number(record?.writerId ?? (query.teacher || PLATFORM_WRITER_ID))

export const courseKind: LessonKind<CourseRecord> = {
  path: 'pages/home/courseDetail/CourseDetail',
  idParams: ['courseId'],
  load: ({ id }) => getCourseDetail({ courseId: id }),
  toLesson(record) {
    const common = toCommonFields(record)
    const { publisherName = '', expertName = '', writerId, videoAddress, videoM3u8Url, videoLogo } = record
    const isPlatformCourse = Number(writerId) === PLATFORM_WRITER_ID
    return {
      ...common,
      title: record.courseTitle,
      picture: record.courseLogo,
      video: videoAddress ? { fileUrl: videoAddress, streamUrl: videoM3u8Url, poster: videoLogo } : undefined,
      publisher: {
        ...common.publisher,
        name: isPlatformCourse ? `${publisherName} ${expertName}`.trim() : publisherName,
      },
      audio: record,
      texts: [{ html: record.courseContent }],
      recommendedReading: record.recommendReadPojoList,
    }
  },
  reloadsOnReturn: true,
  withdrawnNotice: COURSE_WITHDRAWN,
  itemType: ITEM_TYPE.COURSE,
  getNeighborParams: (context) => ({ teacher: getWriterId(context), order: getListOrder(context.query) }),
  boardTitle: '学员作业',
  posts: { lessonType: POST_LESSON_TYPE.COURSE },
  // For the server, reading a course counts as reading an article.
  studyKind: 'article',
  writePage: { title: '写作业', type: 'course', getParams: (context) => ({ teacher: getWriterId(context) }) },
  favoriteType: 'course',
  getShareTarget: (context) => ({
    path: buildLink(courseKind.path, { courseId: context.id, teacher: getWriterId(context) }),
    resource: { resourceId: context.id, resourceType: POST_LESSON_TYPE.COURSE },
  }),
}
