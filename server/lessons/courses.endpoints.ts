import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { isFavorite } from '../database/account/favorites'
import { canGiveCourse } from '../database/catalogue/gifts'
import { findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findNeighbors, getStudyCount } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { getAudioFields, getRecommendedItems, getUserFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { getStreamUrl } from '../database/media/streams'
import { getBuyStatus, getPlayableRecording } from '../database/membership/ownership'
import { formatYuan } from '../database/payment/orders'

/** Courses: those of the platform and of teachers, which belong to columns, and those of gift packages. */

const PLATFORM_NAME = 'Velmora课堂'

/** The text of this course ends with a text that editors have pasted from another website, with unusual HTML. */
const COURSE_WITH_PASTED_TEXT = 2001

const getContent = ({ id, text }: Lesson, origin: string) =>
  toHtml(text, origin) + (id === COURSE_WITH_PASTED_TEXT ? createPastedHtml(origin) : '')

/** For courses of gift packages, the fields describe a column that doesn't exist. */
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
    const columnFields = getColumnFields(course)
    const { previousId = '', nextId = '' } = findNeighbors(course)
    return {
      ...getAudioFields(call, getPlayableRecording(db, user, course)),
      ...getUserFields(call),
      ...columnFields,
      courseId: id,
      shelves: course.isPublished,
      courseTitle: title,
      courseContent: getContent(course, origin),
      courseLogo: cover,
      readCounts: getStudyCount(db, course),
      videoAddress: video && origin + video.path,
      videoM3u8Url: getStreamUrl(video?.path, origin),
      videoLogo: video && cover,
      videoDuration: video?.seconds ?? 0,
      publisherLogo: expert.avatar,
      publisherName: columnFields.writerId === PLATFORM_WRITER_ID ? PLATFORM_NAME : expert.name,
      expertName: expert.name,
      publishTime: course.publishedAt,
      courseBeFree: course.isFree,
      userBuyStatus: getBuyStatus(db, user, course),
      coursePrice: formatYuan(course.price),
      courseGiving: canGiveCourse(db, user, course),
      favorites: isFavorite(db, user?.userId, { type: 'course', id }),
      recommendReadPojoList: getRecommendedItems(course),
      pre: previousId,
      next: nextId,
      shareTitle: title,
      shareLogo: cover,
    }
  },
})
