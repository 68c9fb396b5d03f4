import type { ZarvicContent, ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { DAY, formatChinaTime, HOUR, startOfDay } from '../core/time'
import { findStudentByUser, type Student } from '../database/practice/activities'
import { getHomeworkStatus } from '../database/programme/homework'
import { findLessonById } from '../database/lessons/lessons'
import { SUBJECTS, type Content, type Day } from '../database/programme/periods'
import { MEETINGS } from '../database/programme/resources'
import { getCompletionStatus } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireStudent } from './access'

/**
 * The learning overview: everything that a student learns in a period, by subject and by day, and what the student has
 * done so far.
 */

export default defineEndpoints({
  getZarvicLearningOverview: (call) => {
    const { period, student } = requireStudent(call)
    const { activity, days } = period
    const now = call.db.now()
    const learningDays = days.map((day) => toDayResponse(call, student, day))
    const currentDay = days.find(({ startsAt }) => startsAt <= now && now < startsAt + DAY)
    const nextDay = days.find(({ startsAt }) => startsAt > now)
    return {
      activityId: activity.id,
      studentId: student.id,
      strategyId: activity.strategyId,
      deliveryMode: activity.deliveryMode,
      periodName: activity.name,
      currentLearningDayId: currentDay?.id,
      nextLearningDayAt: nextDay && formatIsoTime(nextDay.contents[0].openAt),
      subjects: SUBJECTS.map((subject) => toSubjectResponse(subject, learningDays)),
      learningDays,
    }
  },

  /** The student has opened the period today. */
  onlinePracticeSignIn: ({ db, requireUser, fields }) => {
    const student =
      findStudentByUser(db, Number(fields.activityId), requireUser().userId) ?? rejectRequest('您还不是本期学员')
    const { signIns } = getStudyRecords(db)
    const days = signIns.get(student.id) ?? new Set()
    signIns.set(student.id, days.add(startOfDay(db.now())))
  },
})

function toSubjectResponse(
  subject: (typeof SUBJECTS)[number],
  learningDays: Complete<ZarvicLearningDay>[],
): Complete<ZarvicSubject> {
  const days = learningDays.filter(({ subjectId }) => subjectId === subject.id)
  return { ...subject, status: getSubjectStatus(days), learningDays: days.map(({ id }) => ({ id })) }
}

function getSubjectStatus(days: Complete<ZarvicLearningDay>[]): ZarvicSubject['status'] {
  if (!days.length) return 'EMPTY'
  if (days.every(({ status }) => status === 'COMPLETED')) return 'COMPLETED'
  const hasStarted = days.some(({ status }) => status === 'COMPLETED' || status === 'IN_PROGRESS')
  return hasStarted ? 'IN_PROGRESS' : 'AVAILABLE'
}

function toDayResponse(call: Call, student: Student, day: Day): Complete<ZarvicLearningDay> {
  const subject = SUBJECTS.find(({ id }) => id === day.subjectId)
  const contents = day.contents.map((content) => toContentResponse(call, student, content))
  const taskStatuses = contents.flatMap(getTaskStatuses)
  const isDone = taskStatuses.every((status) => DONE_STATUSES.includes(status))
  const hasStarted = taskStatuses.some((status) => !NOT_STARTED_STATUSES.includes(status))

  let status: ZarvicLearningDay['status'] = 'AVAILABLE'
  if (day.startsAt > call.db.now()) status = 'LOCKED'
  else if (hasStarted) status = isDone ? 'COMPLETED' : 'IN_PROGRESS'
  return {
    id: day.id,
    date: formatChinaTime(day.startsAt).slice(0, 10),
    learningDayNumber: day.number,
    subjectId: day.subjectId,
    subjectName: subject?.name,
    subjectGrowthDescription: subject?.growthDescription,
    status,
    noPendingTasks: isDone,
    contents,
  }
}

type TaskStatus = NonNullable<ZarvicContent['completionStatus'] | ZarvicContent['homeworkStatus']>
const DONE_STATUSES: TaskStatus[] = ['COMPLETED', 'SUBMITTED', 'COMMENTED']
const NOT_STARTED_STATUSES: TaskStatus[] = ['NOT_STARTED', 'NOT_SUBMITTED']

/**
 * A content item and its homework are two tasks. A meeting itself isn't a task, since nobody checks who has attended
 * it.
 */
function getTaskStatuses({ type, completionStatus, homeworkStatus }: ZarvicContent): TaskStatus[] {
  const contentStatus = type === 'LIVE_REMINDER' ? undefined : completionStatus
  return [contentStatus, homeworkStatus].filter((status) => status !== undefined)
}

function toContentResponse(call: Call, student: Student, content: Content): Complete<ZarvicContent> {
  const study = getStudyRecords(call.db)
  const { id, type, resourceType, resourceId, hasHomework } = content
  return {
    id,
    type,
    resourceType,
    resourceId,
    legacyScheduleId: content.dayId,
    resourceName: content.title,
    resourceConfig: getResourceConfig(call, content),
    openAt: formatIsoTime(content.openAt),
    completionStatus: getCompletionStatus(study, { student, content }),
    homeworkEnabled: hasHomework,
    homeworkStatus: hasHomework ? getHomeworkStatus(study, { student, content }) : undefined,
  }
}

const MEETING_LENGTH = 1.5 * HOUR

/** Returns the settings that editors make for a lesson or a meeting. */
function getResourceConfig({ origin }: Call, { type, resourceId, openAt }: Content) {
  if (type === 'COURSE') {
    const { cover, expert } = findLessonById(resourceId)!
    return { coverUrl: origin + cover, speaker: expert.name }
  }
  if (type !== 'LIVE_REMINDER') return {}
  return {
    coverUrl: `${origin}/static/cover/${MEETINGS[resourceId].topic}-2.png`,
    speaker: '林老师',
    endAt: formatIsoTime(openAt + MEETING_LENGTH),
    learningAddress: '本班学习群 · 群公告里的会议入口',
  }
}

/** `2024-03-05T19:30:00+08:00` */
const formatIsoTime = (time: number) => `${formatChinaTime(time).replace(' ', 'T')}+08:00`
