/** The endpoints for the lists of courses. A column is a series of courses by one expert. */

import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { categories } from '../database/lessons/categories'
import { platformColumns, requireColumn } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Lesson } from '../database/lessons/lesson'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { canStudy } from '../database/membership/ownership'
import { getPlayableRecording } from '../database/membership/playableRecording'
import { getSectionName, toFilterOption } from './listFields'

export default defineEndpoints({
  /** The courses of one column of the platform, or of all of them. */
  getCourseList: (call) => {
    const { columnId } = call.fields
    const categoryId = Number(call.fields.categoryId)
    const hasColumn = Number(columnId) > 0
    const allCourses = hasColumn ? getListedLessons('course', requireColumn(columnId).id) : getPlatformCourses()
    const courses = categoryId ? allCourses.filter((course) => course.categoryId === categoryId) : allCourses
    return {
      cateName: getSectionName(call),
      courseList: getCourseRows(call, courses),
      columnList: platformColumns.map(toFilterOption),
      categoryPojoList: categories.map(toFilterOption),
      // The sum for all columns of the platform, even if the app has requested only one.
      readCounts: sumBy(platformColumns, ({ initialStudyCount }) => initialStudyCount),
    }
  },

  /** The courses of one column, with its teacher. */
  getFamousTeacherCourseList: (call) => {
    const column = requireColumn(call.fields.ownerId) // Despite its name, this is the id of the column.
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

/** Returns the courses of all columns that belong to the platform, the oldest first. */
const getPlatformCourses = () =>
  platformColumns.flatMap(({ id }) => getListedLessons('course', id)).sort((a, b) => a.publishedAt - b.publishedAt)

/** Returns the requested page in the requested order. `courses` has to start with the oldest course. */
function getCourseRows(call: Call, courses: Lesson[]) {
  const { order, currentPage, pageSize } = call.fields
  const sortedCourses = order === 'desc' ? courses.toReversed() : courses
  return paginate(sortedCourses, currentPage, pageSize).map((course) => toCourseRow(call, course))
}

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

/**
 * Returns the address of the recording, or that of a sample if the user can't study the course. The address is empty if
 * there is no recording.
 */
function getRecordingUrl({ db, user, origin }: Call, course: Lesson): string {
  const { audioPath } = getPlayableRecording(db, user, course)
  return audioPath ? origin + audioPath : ''
}
