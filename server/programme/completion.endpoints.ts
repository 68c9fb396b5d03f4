import { formatChinaTime } from '../core/time'
import { requireClass, throwCode, isCadre } from './access'
import { studyRecords } from '../database/programme/books'
import { isOpen, type Content, type Day } from '../database/programme/periods'
import { findSubmission, getCompletionStatus } from '../database/programme/study'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import { getClassStudents, ROLE, type Student } from '../database/practice/runs'

/** Which students of a class have completed an assignment. */

const getAssignments = (day?: Day) =>
  day?.contents.filter(({ homework, type }) => homework || type === 'REFRAME_TRAINING') ?? []

/** Lessons with homework are completed by submitting that. */
function hasCompleted(db: Database, student: Student, content: Content): boolean {
  const study = studyRecords(db)
  const step = { student, content }
  return content.homework
    ? Boolean(findSubmission(study.homework, step))
    : getCompletionStatus(study, step) === 'COMPLETED'
}

/** Returns the row that a filter names, or `undefined` without a filter. */
function findFiltered<T extends { id: number }>(rows: T[], id?: string): T | undefined {
  if (id === undefined) return undefined
  return rows.find((row) => row.id === Number(id)) ?? throwCode('ZV_COMPLETION_FILTER_INVALID')
}

export default defineEndpoints({
  zarvicCompletion: (call) => {
    const { db, fields } = call
    const { period, student, schoolClass } = requireClass(call)
    if (!isCadre(student)) throwCode('ZV_COMPLETION_FORBIDDEN')
    const hasStarted = (day: Day) => day.starts <= db.now()
    const students = getClassStudents(db, schoolClass.id).filter(({ roleId }) => roleId !== ROLE.COACH)
    const groups = [...new Set(students.map(({ groupNo }) => groupNo))]
      .sort((a, b) => a - b)
      .map((id) => ({ id, label: id ? `${id}组` : '未分组', available: true }))

    const daysWithAssignments = period.days.filter((day) => hasStarted(day) && getAssignments(day).length)
    const selectedDay = findFiltered(period.days, fields.dayId) ?? daysWithAssignments.at(-1)
    const assignments = getAssignments(selectedDay)
    const content = findFiltered(assignments, fields.contentId) ?? assignments[0]
    const groupNo = findFiltered(groups, fields.groupNo)?.id
    if (selectedDay && !hasStarted(selectedDay)) throwCode('ZV_CONTENT_NOT_OPEN')

    const commonFields = {
      activityId: period.run.id,
      periodName: period.run.name,
      classId: schoolClass.id,
      className: schoolClass.name,
      status: fields.status === 'COMPLETED' ? ('COMPLETED' as const) : ('INCOMPLETE' as const),
      page: Number(fields.page),
      pageSize: Number(fields.pageSize),
      updatedAt: formatChinaTime(db.now()),
      dayId: selectedDay?.id,
      groupNo,
      groups,
      days: period.days.map((day) => ({
        id: day.id,
        label: `第${day.number}天 · ${formatChinaTime(day.starts).slice(5, 10)}`,
        available: hasStarted(day),
      })),
      assignments: assignments.map((assignment) => ({
        id: assignment.id,
        label: assignment.title,
        available: isOpen(db, assignment),
      })),
    }
    if (!content) {
      return {
        ...commonFields,
        contentId: undefined,
        emptyReason: selectedDay ? 'NO_ASSIGNMENT' : 'NOT_OPEN',
        total: undefined,
        completed: undefined,
        incomplete: undefined,
        completionRate: undefined,
        members: [],
      }
    }

    const groupMembers = students.filter((member) => groupNo === undefined || member.groupNo === groupNo)
    const completed = groupMembers.filter((member) => hasCompleted(db, member, content))
    const incomplete = groupMembers.filter((member) => !completed.includes(member))
    const total = groupMembers.length
    const listedMembers = commonFields.status === 'COMPLETED' ? completed : incomplete
    return {
      ...commonFields,
      contentId: content.id,
      emptyReason: undefined,
      total,
      completed: completed.length,
      incomplete: incomplete.length,
      completionRate: total ? Math.round((100 * completed.length) / total) : undefined,
      members: paginate(listedMembers, commonFields.page, commonFields.pageSize).map((member) => ({
        id: member.id,
        name: member.name,
        avatarUrl: member.avatar,
        groupNo: member.groupNo,
        groupName: groups.find(({ id }) => id === member.groupNo)?.label,
      })),
    }
  },
})
