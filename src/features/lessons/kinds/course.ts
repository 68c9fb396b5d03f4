import { getCourseDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { CourseRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { PLATFORM_WRITER_ID } from '../courseAccess'
import { toCommonLessonFields } from './lesson'
import { LESSON_WITHDRAWN_NOTICE, getListOrder, type LessonContext, type LessonKind } from './lessonKind'

/**
 * Returns the id of the teacher to whom the course belongs, or `PLATFORM_WRITER_ID` for the platform's own courses. The
 * server calls it the id of the writer, and links call it `teacher`. The id in the link may be wrong, so it only counts
 * until the course is loaded.
 */
export function getWriterId({ record, query }: LessonContext<CourseRecord>): number {
  const teacherId = record?.writerId ?? query.teacher
  return Number(teacherId) || PLATFORM_WRITER_ID
}

export const courseKind: LessonKind<CourseRecord> = {
  path: 'pages/home/courseDetail/CourseDetail',
  idParams: ['courseId'],
  load: ({ id }) => getCourseDetail({ courseId: id }),
  toLesson(record) {
    const common = toCommonLessonFields(record)
    const { publisherName = '', expertName = '', videoAddress, videoM3u8Url, videoLogo } = record
    const isPlatformCourse = Number(record.writerId) === PLATFORM_WRITER_ID
    // The publisher of a teacher's course is that teacher. For the platform's courses, the expert is named as well.
    const shownName = isPlatformCourse ? `${publisherName} ${expertName}`.trim() : publisherName
    return {
      ...common,
      title: record.courseTitle,
      picture: record.courseLogo,
      video: videoAddress ? { fileUrl: videoAddress, streamUrl: videoM3u8Url, poster: videoLogo } : undefined,
      publisher: { ...common.publisher, name: shownName },
      audio: record,
      sections: [{ html: record.courseContent }],
      recommendedReading: record.recommendReadPojoList,
    }
  },
  reloadsOnReturn: true,
  withdrawnNotice: LESSON_WITHDRAWN_NOTICE,
  itemType: ITEM_TYPE.COURSE,
  hasNeighbors: true,
  getNeighborParams: (context) => ({ teacher: getWriterId(context), order: getListOrder(context.query) }),
  boardTitle: '学员作业',
  posts: { lessonType: POST_LESSON_TYPE.COURSE },
  // In these reports, the server calls a course an article.
  studyReportType: 'article',
  writePage: { title: '写作业', type: 'course', getParams: (context) => ({ teacher: getWriterId(context) }) },
  favoriteType: 'course',
  getShareTarget: (context) => ({
    path: buildLink(courseKind.path, { courseId: context.id, teacher: getWriterId(context) }),
    resource: { resourceId: context.id, resourceType: POST_LESSON_TYPE.COURSE },
  }),
}
