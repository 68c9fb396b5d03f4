/** The endpoints for the teachers who have a column of their own. */

import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { requireColumn, teacherColumns } from '../database/lessons/columns'
import { getExpert, type Expert } from '../database/lessons/experts'
import { toHtml } from '../database/lessons/toHtml'
import { getSectionName } from './listFields'

/**
 * Renames the fields of an expert to those that the records use; only `job` keeps its name. Both
 * endpoints spread the result, so a field renamed here changes in both.
 */
const toTeacherFields = ({ avatar, name, motto, job }: Expert) => ({
  teacherLogo: avatar,
  expertName: name,
  vision: motto,
  job,
})

export default defineEndpoints({
  /** The columns of these teachers. */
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

  /** Introduces the teacher of a column. */
  TeacherBrief: ({ fields, origin }) => {
    // The request names only the column, so the column has to be found first: its `expertId` leads
    // to the teacher.
    const column = requireColumn(fields.columnId)
    const teacher = getExpert(column.expertId)
    // Nothing separates the biography from the column's introduction, and `trim` removes line
    // breaks at the end of the former. A break between them has to come from the start of the
    // introduction.
    const introduction = `## 关于${teacher.name}\n${teacher.biography.trim()}${column.introduction}`
    return { ...toTeacherFields(teacher), introduction: toHtml(introduction, origin) }
  },
})
