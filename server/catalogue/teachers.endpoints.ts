/** The endpoints for the teachers who have a column of their own. */

import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { paginate } from '../core/lists'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getExpert, type Expert } from '../database/lessons/experts'
import { toHtml } from '../database/lessons/toHtml'
import { getSectionName } from './sectionName'

const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

const toTeacherFields = ({ avatar, name, motto, job }: Expert) => ({
  teacherLogo: avatar,
  expertName: name,
  vision: motto,
  job,
})

export default defineEndpoints({
  TeacherColumn: (call) => ({
    cateName: getSectionName(call),
    total: teacherColumns.length,
    teacherColumnPojo: paginate(teacherColumns, call.fields.pageNumber, call.fields.pageSize).map((column) => ({
      ...toTeacherFields(getExpert(column.expertId)),
      columnId: column.id,
      writerId: column.writerId,
      readCounts: column.initialStudyCount,
    })),
  }),

  TeacherBrief: ({ fields, origin }) => {
    const column = findColumn(fields.columnId) ?? rejectRequest('专栏不存在')
    const teacher = getExpert(column.expertId)
    const introduction = `## 关于${teacher.name}\n${teacher.biography.trim()}${column.introduction}`
    return { ...toTeacherFields(teacher), introduction: toHtml(introduction, origin) }
  },
})
