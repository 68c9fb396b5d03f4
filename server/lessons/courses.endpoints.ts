/** Courses: those of the platform and of teachers, which belong to columns, and those of gift packages. */

import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { isFavorite } from '../database/account/favorites'
import { canGiveCourse } from '../database/catalogue/gifts'
import { findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findNeighbors, getStudyCount } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { getRecommendedItems } from '../database/lessons/recommendations'
import { getAudioFields, getUserFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { getStreamUrl } from '../database/media/streams'
import { getBuyStatus, getPlayableRecording } from '../database/membership/ownership'
import { formatYuan } from '../database/payment/orders'

const PLATFORM_NAME = 'Velmora课堂'

/** The text of this course ends with unusual HTML, with which the app has to cope. */
const COURSE_WITH_PASTED_HTML = 2001

function getContent({ id, text }: Lesson, origin: string): string {
  const html = toHtml(text, origin)
  return id === COURSE_WITH_PASTED_HTML ? html + createPastedHtml(origin) : html
}

/** Courses of gift packages belong to no column. The app needs the fields anyway, so they get neutral values. */
function getColumnFields({ columnId, columnName, title }: Lesson) {
  const column = findColumn(columnId)
  return {
    columnId: column?.id ?? 0,
    columnName: column?.name ?? columnName,
    writerId: column?.writerId ?? PLATFORM_WRITER_ID,
    columnPrice: formatYuan(column?.price ?? 0),
    shareContent: column?.subtitle ?? title,
  }
}

export default defineEndpoints({
  getCourseDetail: (call) => {
    const { db, user, origin, fields } = call
    const course = findLesson('course', fields.courseId) ?? rejectRequest('课程不存在')
    const { id, title, cover, video, expert } = course
    const { previousId = '', nextId = '' } = findNeighbors(course)
    const columnFields = getColumnFields(course)
    const isPlatformCourse = columnFields.writerId === PLATFORM_WRITER_ID
    return {
      ...getUserFields(call),
      shelves: course.isPublished,
      favorites: isFavorite(db, user?.userId, { type: 'course', id }),
      pre: previousId,
      next: nextId,
      recommendReadPojoList: getRecommendedItems(course),

      courseId: id,
      courseTitle: title,
      courseContent: getContent(course, origin),
      courseLogo: cover,
      readCounts: getStudyCount(db, course),
      publishTime: course.publishedAt,
      publisherLogo: expert.avatar,
      publisherName: isPlatformCourse ? PLATFORM_NAME : expert.name,
      expertName: expert.name,

      ...getAudioFields(call, getPlayableRecording(db, user, course)),
      // Only free courses have a video, so there is no sample of it.
      videoAddress: video ? origin + video.path : undefined,
      videoM3u8Url: getStreamUrl(video?.path, origin),
      videoLogo: video ? cover : undefined,
      videoDuration: video?.seconds ?? 0,

      ...columnFields,
      trainingId: undefined, // Only lessons of training camps have one.
      courseBeFree: course.isFree,
      userBuyStatus: getBuyStatus(db, user, course),
      coursePrice: formatYuan(course.price),
      courseGiving: canGiveCourse(db, user, course),

      shareTitle: title,
      shareLogo: cover,
    }
  },
})
