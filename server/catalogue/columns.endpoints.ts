/** The lists of courses. A column is a series of courses by one expert, as in a newspaper. */

import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { categories } from '../database/lessons/categories'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Lesson } from '../database/lessons/lesson'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { canStudy, getPlayableRecording } from '../database/membership/ownership'
import { getSectionName } from './sectionName'

const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
const requireColumn = (id: string) => findColumn(id) ?? rejectRequest('专栏不存在')

const toCourseRow = (call: Call, course: Lesson) => ({
  courseId: course.id,
  courseTitle: course.title,
  courseCreateTime: course.publishedAt,
  courseReadCounts: getStudyCount(call.db, course),
  audioId: course.audioId,
  playAddr: getRecordingUrl(call, course),
  hasVideo: Boolean(course.video),
  isBuy: canStudy(call.db, call.user, course) ? 1 : 0,
})

/** Returns the address of a sample if the user can't study the course, and an empty text if there is no recording. */
function getRecordingUrl({ db, user, origin }: Call, course: Lesson): string {
  const { audioPath } = getPlayableRecording(db, user, course)
  return audioPath ? origin + audioPath : ''
}

/** Returns the requested page in the requested order. `courses` has to start with the oldest. */
function getCourseRows(call: Call, courses: Lesson[]) {
  const { order, currentPage, pageSize } = call.fields
  const sortedCourses = order === 'desc' ? [...courses].reverse() : courses
  return paginate(sortedCourses, currentPage, pageSize).map((course) => toCourseRow(call, course))
}

/** Returns the courses of all columns that belong to the platform, the oldest first. */
const getPlatformCourses = () =>
  platformColumns.flatMap(({ id }) => getListedLessons('course', id)).sort((a, b) => a.publishedAt - b.publishedAt)

export default defineEndpoints({
  getCourseList: (call) => {
    const columnId = Number(call.fields.columnId)
    const categoryId = Number(call.fields.categoryId)
    // Without a column, the list contains the courses of all columns of the platform.
    const allCourses =
      columnId > 0 ? getListedLessons('course', requireColumn(call.fields.columnId).id) : getPlatformCourses()
    const courses = categoryId ? allCourses.filter((course) => course.categoryId === categoryId) : allCourses
    return {
      cateName: getSectionName(call),
      courseList: getCourseRows(call, courses),
      columnList: platformColumns.map(({ id, name }) => ({ code: id, value: name })),
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      // How many users study the platform's columns, whichever column the app has requested.
      readCounts: sumBy(platformColumns, ({ initialStudyCount }) => initialStudyCount),
    }
  },

  getFamousTeacherCourseList: (call) => {
    const column = requireColumn(call.fields.ownerId)
    const expert = getExpert(column.expertId)
    const courses = getListedLessons('course', column.id)
    return {
      courseList: getCourseRows(call, courses),
      total: courses.length,
      teacherInfo: {
        teacherLogo: expert.avatar,
        headTitle: expert.job,
        expertName: expert.name,
        vision: column.subtitle,
        readCounts: column.initialStudyCount,
      },
    }
  },
})
