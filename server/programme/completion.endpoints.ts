import type { ZarvicCompletionResponse } from '@/apis/records/programme'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { getClassStudents, type Student } from '../database/practice/activities'
import { ROLE } from '../database/practice/roles'
import { isOpen, type Content, type Day } from '../database/programme/periods'
import { findSubmission, getCompletionStatus } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isCadre, requireClass, throwCode } from './access'

/**
 * Shows cadres which students of their class have completed an assignment. Cadres (班干部) are students with an office in
 * their class, such as the monitor.
 */

export default defineEndpoints({
  zarvicCompletion: (call) => {
    const { db, fields } = call
    const { period, student, schoolClass } = requireClass(call)
    if (!isCadre(student)) throwCode('ZV_COMPLETION_FORBIDDEN')
    const hasStarted = (day: Day) => day.startsAt <= db.now()
    const students = getClassStudents(db, schoolClass.id).filter(({ roleId }) => roleId !== ROLE.COACH)
    const groups = getGroupOptions(students)

    // Without filters, the response is about the first assignment of the latest day that has one.
    const daysWithAssignments = period.days.filter((day) => hasStarted(day) && getAssignments(day).length)
    const selectedDay = findSelected(period.days, fields.dayId) ?? daysWithAssignments.at(-1)
    const assignments = selectedDay ? getAssignments(selectedDay) : []
    const selectedAssignment = findSelected(assignments, fields.contentId) ?? assignments[0]
    const groupNo = findSelected(groups, fields.groupNo)?.id
    if (selectedDay && !hasStarted(selectedDay)) throwCode('ZV_CONTENT_NOT_OPEN')

    const page = Number(fields.page)
    const pageSize = Number(fields.pageSize)
    const status = fields.status === 'COMPLETED' ? 'COMPLETED' : 'INCOMPLETE'
    const groupMembers = students.filter((member) => groupNo === undefined || member.groupNo === groupNo)
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      classId: schoolClass.id,
      className: schoolClass.name,
      status,
      page,
      pageSize,
      updatedAt: formatChinaTime(db.now()),
      dayId: selectedDay?.id,
      groupNo,
      groups,
      days: period.days.map((day) => ({
        id: day.id,
        label: `第${day.number}天 · ${formatChinaTime(day.startsAt).slice(5, 10)}`,
        available: hasStarted(day),
      })),
      assignments: assignments.map((assignment) => ({
        id: assignment.id,
        label: assignment.title,
        available: isOpen(db, assignment),
      })),
      ...(selectedAssignment
        ? describeCompletion(db, selectedAssignment, groupMembers, { status, page, pageSize })
        : { ...NO_COMPLETION, emptyReason: selectedDay ? 'NO_ASSIGNMENT' : 'NOT_OPEN' }),
    }
  },
})

type CompletionFields = Complete<
  Pick<
    ZarvicCompletionResponse,
    'contentId' | 'emptyReason' | 'total' | 'completed' | 'incomplete' | 'completionRate' | 'members'
  >
>

const NO_COMPLETION = {
  contentId: undefined,
  total: undefined,
  completed: undefined,
  incomplete: undefined,
  completionRate: undefined,
  members: [],
}

/** Counts the students who have completed the assignment. Lists one page of the students with the requested status. */
function describeCompletion(
  db: Database,
  assignment: Content,
  students: Student[],
  { status, page, pageSize }: Pick<ZarvicCompletionResponse, 'status' | 'page' | 'pageSize'>,
): CompletionFields {
  const completed = students.filter((student) => hasCompleted(db, student, assignment))
  const incomplete = students.filter((student) => !completed.includes(student))
  const listedStudents = status === 'COMPLETED' ? completed : incomplete
  const total = students.length
  return {
    contentId: assignment.id,
    emptyReason: undefined,
    total,
    completed: completed.length,
    incomplete: incomplete.length,
    completionRate: total ? Math.round((100 * completed.length) / total) : undefined,
    members: paginate(listedStudents, page, pageSize).map(({ id, name, avatar, groupNo }) => ({
      id,
      name,
      avatarUrl: avatar,
      groupNo,
      groupName: formatGroupName(groupNo),
    })),
  }
}

const getAssignments = (day: Day) =>
  day.contents.filter(({ hasHomework, type }) => hasHomework || type === 'REFRAME_TRAINING')

/** A lesson with homework counts as completed once the student has submitted the homework. */
function hasCompleted(db: Database, student: Student, content: Content): boolean {
  const study = getStudyRecords(db)
  if (content.hasHomework) return findSubmission(study.homework, { student, content }) !== undefined
  return getCompletionStatus(study, { student, content }) === 'COMPLETED'
}

function getGroupOptions(students: Student[]) {
  const groupNumbers = [...new Set(students.map(({ groupNo }) => groupNo))].sort((a, b) => a - b)
  return groupNumbers.map((groupNo) => ({ id: groupNo, label: formatGroupName(groupNo), available: true }))
}

/** Students without a group have the group number 0. */
const formatGroupName = (groupNo: number) => (groupNo ? `${groupNo}组` : '未分组')

/** Returns the option that the app has selected with a filter, or `undefined` without a filter. */
function findSelected<T extends { id: number }>(options: T[], selectedId: string | undefined): T | undefined {
  if (selectedId === undefined) return undefined
  return options.find(({ id }) => id === Number(selectedId)) ?? throwCode('ZV_COMPLETION_FILTER_INVALID')
}
