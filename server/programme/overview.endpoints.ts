/**
 * The endpoint for the learning overview: everything that a student learns in a period, by subject and by day, and what
 * the student has done so far.
 */

import type {
  CompletionStatus,
  HomeworkStatus,
  ZarvicContent,
  ZarvicLearningDay,
  ZarvicSubject,
} from '@/apis/records/programme'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { DAY } from '../core/time'
import { findLessonById } from '../database/lessons/lessons'
import type { Student } from '../database/practice/activities'
import { getHomeworkStatus } from '../database/programme/homework'
import type { ContentItem, Day } from '../database/programme/periods'
import { MEETING_DURATION, MEETING_PLACE, MEETINGS } from '../database/programme/resources'
import { getCompletionStatus, type StudentItem, type StudyRecords } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isMeeting, SUBJECTS, type Subject } from '../database/programme/syllabus'
import { requireEnrollment } from './access'
import { formatDate, formatIsoTime } from './timeFormats'

export default defineEndpoints({
  getZarvicLearningOverview: (call) => {
    const { period, student } = requireEnrollment(call)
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

function toSubjectResponse(subject: Subject, learningDays: Complete<ZarvicLearningDay>[]): Complete<ZarvicSubject> {
  const days = learningDays.filter(({ subjectId }) => subjectId === subject.id)
  return { ...subject, status: getSubjectStatus(days), learningDays: days.map(({ id }) => ({ id })) }
}

/**
 * Returns the status of a subject with these days. Subjects are never locked, unlike days: one that is still to come is
 * `AVAILABLE`.
 */
function getSubjectStatus(days: Complete<ZarvicLearningDay>[]): ZarvicSubject['status'] {
  if (!days.length) return 'EMPTY'
  if (days.every(({ status }) => status === 'COMPLETED')) return 'COMPLETED'
  const hasStarted = days.some(({ status }) => status === 'COMPLETED' || status === 'IN_PROGRESS')
  return hasStarted ? 'IN_PROGRESS' : 'AVAILABLE'
}

function toDayResponse(call: Call, student: Student, day: Day): Complete<ZarvicLearningDay> {
  const subject = SUBJECTS.find(({ id }) => id === day.subjectId)
  const contents = day.contentItems.map((contentItem) => toContentResponse(call, student, contentItem))
  const study = getStudyRecords(call.db)
  const tasks = day.contentItems.flatMap((contentItem) => getTasks(study, { student, contentItem }))
  const isLocked = day.startsAt > call.db.now()
  return {
    id: day.id,
    date: formatDate(day.startsAt),
    learningDayNumber: day.number,
    subjectId: day.subjectId,
    subjectName: subject?.name,
    subjectGrowthDescription: subject?.growthDescription,
    status: isLocked ? 'LOCKED' : getDayStatus(tasks),
    noPendingTasks: tasks.every((task) => task === 'done'),
    contents,
  }
}

type TaskProgress = 'notStarted' | 'started' | 'done'

const CONTENT_PROGRESS: Record<CompletionStatus, TaskProgress> = {
  NOT_STARTED: 'notStarted',
  IN_PROGRESS: 'started',
  COMPLETED: 'done',
}
const HOMEWORK_PROGRESS: Record<HomeworkStatus, TaskProgress> = {
  NOT_SUBMITTED: 'notStarted',
  DRAFT: 'started',
  SUBMITTED: 'done',
  COMMENTED: 'done',
}

/** Returns the student's progress with each task. A content item and its homework are two tasks. */
function getTasks(study: StudyRecords, studentItem: StudentItem): TaskProgress[] {
  const { contentItem } = studentItem
  const tasks: TaskProgress[] = []
  // A meeting itself isn't a task, since nobody checks who has attended it.
  if (!isMeeting(contentItem)) tasks.push(CONTENT_PROGRESS[getCompletionStatus(study, studentItem)])
  if (contentItem.hasHomework) tasks.push(HOMEWORK_PROGRESS[getHomeworkStatus(study, studentItem)])
  return tasks
}

function getDayStatus(tasks: TaskProgress[]): ZarvicLearningDay['status'] {
  if (tasks.every((task) => task === 'done')) return 'COMPLETED'
  return tasks.every((task) => task === 'notStarted') ? 'AVAILABLE' : 'IN_PROGRESS'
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
    // The app only displays this time. Students can open the item from midnight on.
    openAt: formatIsoTime(contentItem.displayedOpenAt),
    completionStatus: getCompletionStatus(study, { student, contentItem }),
    homeworkEnabled: hasHomework,
    homeworkStatus: hasHomework ? getHomeworkStatus(study, { student, contentItem }) : undefined,
  }
}

/** Returns what the editors have entered for a lesson or a meeting. Other content items have no such settings. */
function getResourceConfig({ origin }: Call, contentItem: ContentItem) {
  const { type, resourceId, displayedOpenAt } = contentItem
  if (type === 'COURSE') {
    const { cover, expert } = findLessonById(resourceId)!
    return { coverUrl: origin + cover, speaker: expert.name }
  }
  if (isMeeting(contentItem)) {
    const { coverTopic, speaker } = MEETINGS[resourceId]
    return {
      coverUrl: `${origin}/static/cover/${coverTopic}-2.png`,
      speaker,
      endAt: formatIsoTime(displayedOpenAt + MEETING_DURATION),
      learningAddress: MEETING_PLACE,
    }
  }
  return {}
}
