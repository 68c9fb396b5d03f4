/**
 * Shows class officers which students of their class have completed an assignment, such as the homework of a lesson.
 */

import type { ZarvicCompletionResponse } from '@/apis/records/programmeClass'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { getClassStudents, type Student } from '../database/practice/activities'
import { ROLE } from '../database/practice/roles'
import { isOpen, type ContentItem, type Day } from '../database/programme/periods'
import { findSubmission, getCompletionStatus } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer, rejectWithZarvicCode, requireClass } from './access'
import { formatMonthAndDay } from './timeFormats'

export default defineEndpoints({
  zarvicCompletion: (call) => {
    const { db, fields } = call
    const { period, student, schoolClass } = requireClass(call)
    if (!isClassOfficer(student)) return rejectWithZarvicCode('ZV_COMPLETION_FORBIDDEN')

    const hasStarted = (day: Day) => day.startsAt <= db.now()
    // Without filters, the response is about the first assignment of the latest day that has one.
    const latestDay = period.days.findLast((day) => hasStarted(day) && getAssignments(day).length > 0)
    const selectedDay = findSelected(period.days, fields.dayId) ?? latestDay
    if (selectedDay && !hasStarted(selectedDay)) return rejectWithZarvicCode('ZV_CONTENT_NOT_OPEN')
    const assignments = selectedDay ? getAssignments(selectedDay) : []
    const selectedAssignment = findSelected(assignments, fields.contentId) ?? assignments[0]

    const students = getClassStudents(db, schoolClass.id).filter(({ roleId }) => roleId !== ROLE.COACH)
    const groups = getGroupOptions(students)
    const groupNo = findSelected(groups, fields.groupNo)?.id
    const groupMembers = students.filter((member) => groupNo === undefined || member.groupNo === groupNo)

    const status = fields.status === 'COMPLETED' ? 'COMPLETED' : 'INCOMPLETE'
    const page = Number(fields.page)
    const pageSize = Number(fields.pageSize)
    const completion: CompletionFields = selectedAssignment
      ? describeCompletion(db, selectedAssignment, groupMembers, { status, page, pageSize })
      : { ...NO_COMPLETION, emptyReason: selectedDay ? 'NO_ASSIGNMENT' : 'NOT_OPEN' }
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
        label: `第${day.number}天 · ${formatMonthAndDay(day.startsAt)}`,
        available: hasStarted(day),
      })),
      assignments: assignments.map((assignment) => ({
        id: assignment.id,
        label: assignment.title,
        available: isOpen(db, assignment),
      })),
      ...completion,
    }
  },
})

/** The part of the response that depends on the selected assignment. */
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
  assignment: ContentItem,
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

/** Assignments are all content items with homework, and both kinds of reframe exercises: scenes and forms. */
const getAssignments = (day: Day) =>
  day.contentItems.filter(({ hasHomework, type }) => hasHomework || type === 'REFRAME_TRAINING')

/**
 * An assignment with homework counts as completed once the student has submitted the homework, even if the lesson
 * itself isn't finished.
 */
function hasCompleted(db: Database, student: Student, contentItem: ContentItem): boolean {
  const study = getStudyRecords(db)
  if (contentItem.hasHomework) return findSubmission(study.submittedHomework, { student, contentItem }) !== undefined
  return getCompletionStatus(study, { student, contentItem }) === 'COMPLETED'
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
  return options.find(({ id }) => id === Number(selectedId)) ?? rejectWithZarvicCode('ZV_COMPLETION_FILTER_INVALID')
}
