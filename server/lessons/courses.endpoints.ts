/** The endpoint for the page of a course. A course belongs to a column, or else to a gift package. */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { canGiveCourse } from '../database/catalogue/gifts'
import { findColumn, PLATFORM_NAME, PLATFORM_WRITER_ID, type Column } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, getStudyCount } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { getRecommendedItems } from '../database/lessons/recommendations'
import { getAudioFields, getCommonFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { getStreamUrl } from '../database/media/streams'
import { getBuyStatus } from '../database/membership/ownership'
import { getPlayableRecording } from '../database/membership/playableRecording'
import { formatYuan } from '../database/payment/orders'

/**
 * The text of this course ends with HTML that an editor has pasted from another website. The app has to cope with it.
 */
const COURSE_WITH_PASTED_HTML = 2001

function getContent({ id, text }: Lesson, origin: string): string {
  const html = toHtml(text, origin)
  return id === COURSE_WITH_PASTED_HTML ? html + createPastedHtml(origin) : html
}

/**
 * Returns the fields about the column of a course. The app also needs them for the courses of gift packages, which
 * belong to no column.
 */
function getColumnFields({ columnName, title }: Lesson, column: Column | undefined) {
  if (!column) {
    return { columnId: 0, columnName, writerId: PLATFORM_WRITER_ID, columnPrice: formatYuan(0), shareContent: title }
  }
  const { id, name, writerId, price, subtitle } = column
  return { columnId: id, columnName: name, writerId, columnPrice: formatYuan(price), shareContent: subtitle }
}

export default defineEndpoints({
  getCourseDetail: (call) => {
    const { db, user, origin, fields } = call
    const course = findLesson('course', fields.courseId) ?? throwRejection('课程不存在')
    const { id, title, cover, video, expert } = course
    const column = findColumn(course.columnId)
    // The courses of gift packages, which have no column, are the platform's.
    const isByPlatform = !column || column.writerId === PLATFORM_WRITER_ID
    return {
      ...getCommonFields(call, course),
      recommendReadPojoList: getRecommendedItems(course),

      courseId: id,
      courseTitle: title,
      courseContent: getContent(course, origin),
      courseLogo: cover,
      readCounts: getStudyCount(db, course),
      publishTime: course.publishedAt,
      publisherLogo: expert.avatar,
      publisherName: isByPlatform ? PLATFORM_NAME : expert.name,
      expertName: expert.name,

      // Everybody can read the text. But users who haven't bought the course only get a sample of the recording.
      ...getAudioFields(call, getPlayableRecording(db, user, course)),
      // Only free courses have a video, so there is no sample of it.
      videoAddress: video ? origin + video.path : undefined,
      videoM3u8Url: getStreamUrl(video?.path, origin),
      videoLogo: video ? cover : undefined,
      videoDuration: video?.seconds ?? 0,

      ...getColumnFields(course, column),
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
