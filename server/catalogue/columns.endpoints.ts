import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { categories } from '../database/lessons/categories'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Lesson } from '../database/lessons/lesson'
import { getCatalogueLessons, getStudyCount } from '../database/lessons/lessons'
import { canStudy, getPlayableRecording } from '../database/membership/ownership'
import { getSectionName } from './sectionName'

/** The courses of columns. */

const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
const getColumn = (id: string) => findColumn(id) ?? rejectRequest('专栏不存在')

const toCourseRow = ({ db, user, origin }: Call, course: Lesson) => ({
  courseId: course.id,
  courseTitle: course.title,
  courseCreateTime: course.publishedAt,
  courseReadCounts: getStudyCount(db, course),
  audioId: course.audioId,
  playAddr: course.path && origin + getPlayableRecording(db, user, course).path,
  hasVideo: Boolean(course.video),
  isBuy: canStudy(db, user, course) ? 1 : 0,
})

/** Returns the requested page of the courses, in the requested order. */
function getCourseRows(call: Call, courses: Lesson[]) {
  const { order, currentPage, pageSize } = call.fields
  const sortedCourses = order === 'desc' ? [...courses].reverse() : courses
  return paginate(sortedCourses, currentPage, pageSize).map((course) => toCourseRow(call, course))
}

/** Returns the courses of all columns that belong to the platform, the oldest first. */
const getPlatformCourses = () =>
  platformColumns.flatMap(({ id }) => getCatalogueLessons('course', id)).sort((a, b) => a.publishedAt - b.publishedAt)

export default defineEndpoints({
  getCourseList: (call) => {
    const { columnId, categoryId } = call.fields
    const isOneColumn = Number(columnId) > 0
    const allCourses = isOneColumn ? getCatalogueLessons('course', getColumn(columnId).id) : getPlatformCourses()
    const courses = allCourses.filter((course) => !Number(categoryId) || course.categoryId === Number(categoryId))
    return {
      cateName: getSectionName(call),
      courseList: getCourseRows(call, courses),
      columnList: platformColumns.map(({ id, name }) => ({ code: id, value: name })),
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      readCounts: sumBy(platformColumns, ({ studyCount }) => studyCount),
    }
  },

  getFamousTeacherCourseList: (call) => {
    const column = getColumn(call.fields.ownerId)
    const expert = getExpert(column.expertId)
    const courses = getCatalogueLessons('course', column.id)
    return {
      courseList: getCourseRows(call, courses),
      total: courses.length,
      teacherInfo: {
        teacherLogo: expert.avatar,
        headTitle: expert.job,
        expertName: expert.name,
        vision: column.subtitle,
        readCounts: column.studyCount,
      },
    }
  },
})
