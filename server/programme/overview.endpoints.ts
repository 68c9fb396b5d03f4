/**
 * The learning overview: everything that a student learns in a period, by subject and by day, and what the student has
 * done so far.
 */

import type { ZarvicContent, ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { DAY, HOUR } from '../core/time'
import { findLessonById } from '../database/lessons/lessons'
import type { Student } from '../database/practice/activities'
import { getHomeworkStatus } from '../database/programme/homework'
import type { ContentItem, Day } from '../database/programme/periods'
import { MEETINGS } from '../database/programme/resources'
import { getCompletionStatus } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isMeeting, SUBJECTS } from '../database/programme/syllabus'
import { requireStudent } from './access'
import { formatDate, formatIsoTime } from './timeFormats'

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
      nextLearningDayAt: nextDay && formatIsoTime(nextDay.contentItems[0].displayedOpenAt),
      subjects: SUBJECTS.map((subject) => toSubjectResponse(subject, learningDays)),
      learningDays,
    }
  },
})

function toSubjectResponse(
  subject: (typeof SUBJECTS)[number],
  learningDays: Complete<ZarvicLearningDay>[],
): Complete<ZarvicSubject> {
  const days = learningDays.filter(({ subjectId }) => subjectId === subject.id)
  return { ...subject, status: getSubjectStatus(days), learningDays: days.map(({ id }) => ({ id })) }
}

/** Unlike days, subjects are never locked: a subject that is still to come is `AVAILABLE`. */
function getSubjectStatus(days: Complete<ZarvicLearningDay>[]): ZarvicSubject['status'] {
  if (!days.length) return 'EMPTY'
  if (days.every(({ status }) => status === 'COMPLETED')) return 'COMPLETED'
  const hasStarted = days.some(({ status }) => status === 'COMPLETED' || status === 'IN_PROGRESS')
  return hasStarted ? 'IN_PROGRESS' : 'AVAILABLE'
}

function toDayResponse(call: Call, student: Student, day: Day): Complete<ZarvicLearningDay> {
  const subject = SUBJECTS.find(({ id }) => id === day.subjectId)
  const contents = day.contentItems.map((contentItem) => toContentResponse(call, student, contentItem))
  const taskStatuses = contents.flatMap(getTaskStatuses)
  const isLocked = day.startsAt > call.db.now()
  return {
    id: day.id,
    date: formatDate(day.startsAt),
    learningDayNumber: day.number,
    subjectId: day.subjectId,
    subjectName: subject?.name,
    subjectGrowthDescription: subject?.growthDescription,
    status: isLocked ? 'LOCKED' : getProgress(taskStatuses),
    noPendingTasks: taskStatuses.every(isDone),
    contents,
  }
}

type TaskStatus = NonNullable<ZarvicContent['completionStatus'] | ZarvicContent['homeworkStatus']>
const isDone = (status: TaskStatus) => ['COMPLETED', 'SUBMITTED', 'COMMENTED'].includes(status)
const isNotStarted = (status: TaskStatus) => ['NOT_STARTED', 'NOT_SUBMITTED'].includes(status)

function getProgress(taskStatuses: TaskStatus[]): ZarvicLearningDay['status'] {
  if (taskStatuses.every(isNotStarted)) return 'AVAILABLE'
  return taskStatuses.every(isDone) ? 'COMPLETED' : 'IN_PROGRESS'
}

/**
 * A content item and its homework are two tasks. A meeting itself isn't a task, since nobody checks who has attended
 * it.
 */
function getTaskStatuses({ type, completionStatus, homeworkStatus }: ZarvicContent): TaskStatus[] {
  const contentStatus = isMeeting({ type }) ? undefined : completionStatus
  return [contentStatus, homeworkStatus].filter((status) => status !== undefined)
}

function toContentResponse(call: Call, student: Student, contentItem: ContentItem): Complete<ZarvicContent> {
  const study = getStudyRecords(call.db)
  const { id, type, resourceType, resourceId, hasHomework } = contentItem
  return {
    id,
    type,
    resourceType,
    resourceId,
    // Older endpoints call a learning day a schedule.
    legacyScheduleId: contentItem.dayId,
    resourceName: contentItem.title,
    resourceConfig: getResourceConfig(call, contentItem),
    openAt: formatIsoTime(contentItem.displayedOpenAt),
    completionStatus: getCompletionStatus(study, { student, contentItem }),
    homeworkEnabled: hasHomework,
    homeworkStatus: hasHomework ? getHomeworkStatus(study, { student, contentItem }) : undefined,
  }
}

const MEETING_DURATION = 1.5 * HOUR

/** Returns what the editors have entered for a lesson or a meeting. Other content items have no such settings. */
function getResourceConfig({ origin }: Call, contentItem: ContentItem) {
  const { type, resourceId, displayedOpenAt } = contentItem
  if (type === 'COURSE') {
    const { cover, expert } = findLessonById(resourceId)!
    return { coverUrl: origin + cover, speaker: expert.name }
  }
  if (isMeeting(contentItem)) {
    return {
      coverUrl: `${origin}/static/cover/${MEETINGS[resourceId].coverTopic}-2.png`,
      speaker: '林老师',
      endAt: formatIsoTime(displayedOpenAt + MEETING_DURATION),
      learningAddress: '本班学习群 · 群公告里的会议入口',
    }
  }
  return {}
}
