/**
 * The endpoint that shows class officers which students of their class have completed an assignment, such as the
 * homework of a lesson.
 */

import type { ZarvicCompletionResponse } from '@/apis/records/programmeClass'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { getClassStudents, type Student } from '../database/practice/activities'
import { isCoach } from '../database/practice/roles'
import { isOpen, type ContentItem, type Day, type Period } from '../database/programme/periods'
import { findSubmission, getCompletionStatus } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer, rejectWithZarvicCode, requireClass } from './access'
import { formatMonthAndDay } from './timeFormats'

export default defineEndpoints({
  zarvicCompletion: (call) => {
    const { db, fields } = call
    const { period, student, schoolClass } = requireClass(call)
    if (!isClassOfficer(student)) return rejectWithZarvicCode('ZV_COMPLETION_FORBIDDEN')

    const selectedDay = selectDay(call, period)
    const assignments = selectedDay ? getAssignments(selectedDay) : []
    const selectedAssignment = findFilterOption(assignments, fields.contentId) ?? assignments[0]

    const students = getClassStudents(db, schoolClass.id).filter((member) => !isCoach(member))
    const groups = getGroupOptions(students)
    const selectedGroup = findFilterOption(groups, fields.groupNo)
    const selectedStudents = selectedGroup ? students.filter(({ groupNo }) => groupNo === selectedGroup.id) : students

    const listOptions: ListOptions = {
      status: fields.status === 'COMPLETED' ? 'COMPLETED' : 'INCOMPLETE',
      page: Number(fields.page),
      pageSize: Number(fields.pageSize),
    }
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      classId: schoolClass.id,
      className: schoolClass.name,
      updatedAt: formatChinaTime(db.now()),
      dayId: selectedDay?.id,
      days: period.days.map((day) => ({
        id: day.id,
        label: `第${day.number}天 · ${formatMonthAndDay(day.startsAt)}`,
        available: hasStarted(db, day),
      })),
      contentId: selectedAssignment?.id,
      assignments: assignments.map((assignment) => ({
        id: assignment.id,
        label: assignment.title,
        available: isOpen(db, assignment),
      })),
      groupNo: selectedGroup?.id,
      groups,
      ...listOptions,
      emptyReason: getEmptyReason(selectedDay, selectedAssignment),
      ...describeCompletion(db, selectedAssignment, selectedStudents, listOptions),
    }
  },
})

const hasStarted = (db: Database, day: Day) => day.startsAt <= db.now()

/**
 * Returns the day that the app has selected. By default, this is the latest day that has an assignment. Before the
 * first such day, there is none.
 */
function selectDay({ db, fields }: Call, { days }: Period): Day | undefined {
  const requestedDay = findFilterOption(days, fields.dayId)
  if (!requestedDay) return days.findLast((day) => hasStarted(db, day) && getAssignments(day).length > 0)
  if (!hasStarted(db, requestedDay)) return rejectWithZarvicCode('ZV_CONTENT_NOT_OPEN')
  return requestedDay
}

/**
 * Returns the option that the app has selected with a filter, or `undefined` if the app has sent no such filter. Rejects
 * the call if the option doesn't exist.
 */
function findFilterOption<T extends { id: number }>(options: T[], selectedId: string | undefined): T | undefined {
  if (selectedId === undefined) return undefined
  return options.find(({ id }) => id === Number(selectedId)) ?? rejectWithZarvicCode('ZV_COMPLETION_FILTER_INVALID')
}

function getEmptyReason(selectedDay: Day | undefined, selectedAssignment: ContentItem | undefined) {
  if (selectedAssignment) return undefined
  return selectedDay ? 'NO_ASSIGNMENT' : 'NOT_OPEN'
}

/**
 * Returns the assignments of a day: all content items with homework, and both kinds of reframe exercises, scenes and
 * forms.
 */
const getAssignments = (day: Day) =>
  day.contentItems.filter(({ hasHomework, type }) => hasHomework || type === 'REFRAME_TRAINING')

function getGroupOptions(students: Student[]) {
  const groupNumbers = [...new Set(students.map(({ groupNo }) => groupNo))].sort((a, b) => a - b)
  return groupNumbers.map((groupNo) => ({ id: groupNo, label: formatGroupName(groupNo), available: true }))
}

/** Returns the name of a group. Students without a group have the group number 0. */
const formatGroupName = (groupNo: number) => (groupNo ? `${groupNo}组` : '未分组')

/** Selects the students that the response lists. */
type ListOptions = Pick<ZarvicCompletionResponse, 'status' | 'page' | 'pageSize'>

type CompletionFields = Complete<
  Pick<ZarvicCompletionResponse, 'total' | 'completed' | 'incomplete' | 'completionRate' | 'members'>
>
const NO_COMPLETION: CompletionFields = {
  total: undefined,
  completed: undefined,
  incomplete: undefined,
  completionRate: undefined,
  members: [],
}

/** Counts the students who have completed the assignment. Lists one page of the students with the requested status. */
function describeCompletion(
  db: Database,
  assignment: ContentItem | undefined,
  students: Student[],
  { status, page, pageSize }: ListOptions,
): CompletionFields {
  if (!assignment) return NO_COMPLETION
  const completed = students.filter((student) => hasCompleted(db, student, assignment))
  const incomplete = students.filter((student) => !completed.includes(student))
  const listedStudents = status === 'COMPLETED' ? completed : incomplete
  const total = students.length
  return {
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

/**
 * Whether a student has completed an assignment. If it has homework, only the homework counts, even if the lesson
 * itself isn't finished.
 */
function hasCompleted(db: Database, student: Student, contentItem: ContentItem): boolean {
  const study = getStudyRecords(db)
  if (contentItem.hasHomework) return findSubmission(study.submittedHomework, { student, contentItem }) !== undefined
  return getCompletionStatus(study, { student, contentItem }) === 'COMPLETED'
}
