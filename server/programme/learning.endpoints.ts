/*
 * Builds the learning overview from the bottom up: contents get their status from the study
 * records, days from their contents, and subjects from their days. The other handlers change those
 * records through sign-ins, progress updates and playback reports. Playback reports collect the
 * seconds a student has heard, and `completeLesson` later compares them with the required share,
 * so the reports have to arrive before the completion call. Videos are judged by the class records
 * of `listening` instead.
 */
import type { ZarvicContent, ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { formatChinaTime, DAY, HOUR, startOfDay } from '../core/time'
import { requireStudent, requireOpenContent, throwCode } from './access'
import { studyRecords } from '../database/programme/books'
import { meetings } from '../database/programme/exercises'
import { findLesson, subjects, type Content, type Day } from '../database/programme/periods'
import {
  startContent,
  completeContent,
  findSubmission,
  getHomeworkStatus,
  getStepKey,
  getCompletionStatus,
  type ListeningRecord,
  type Step,
} from '../database/programme/study'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import type { Database } from '../core/database'
import { listening } from '../database/lessons/listening'
import { findStudentByUser, type Student } from '../database/practice/runs'

/** The learning overview of a period, and the progress of its contents. */

const formatIsoTime = (time: number) => `${formatChinaTime(time).replace(' ', 'T')}+08:00`

/**
 * Lessons take their cover and speaker from the lesson itself, so every `COURSE` item needs an
 * existing lesson. Meetings get fixed details and end 90 minutes after opening, for example at
 * 21:30 if they open at 20:00. Other types have no config.
 */
function getResourceConfig({ origin }: Call, { type, resourceId, openAt }: Content) {
  if (type === 'COURSE') {
    const { cover, expert } = findLesson(resourceId)!
    return { coverUrl: origin + cover, speaker: expert.name }
  }
  if (type !== 'LIVE_REMINDER') return {}
  return {
    coverUrl: `${origin}/static/cover/${meetings[resourceId].topic}-2.png`,
    speaker: '林老师',
    endAt: formatIsoTime(openAt + 1.5 * HOUR),
    learningAddress: '本班学习群 · 群公告里的会议入口',
  }
}

/**
 * `homeworkStatus` stays undefined for contents without homework. `toDayResponse` relies on this
 * to leave it out of the day's tasks.
 */
function toContentResponse(call: Call, student: Student, content: Content): Complete<ZarvicContent> {
  const study = studyRecords(call.db)
  const { id, type, resourceType, resourceId, homework } = content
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
    homeworkEnabled: homework,
    homeworkStatus: homework ? getHomeworkStatus(study, { student, content }) : undefined,
  }
}

function toDayResponse(call: Call, student: Student, day: Day): Complete<ZarvicLearningDay> {
  const subject = subjects.find(({ id }) => id === day.subjectId)
  const contents = day.contents.map((content) => toContentResponse(call, student, content))
  // Nobody checks who attends a meeting, so only its homework is a task.
  const tasks = contents.flatMap(({ type, completionStatus, homeworkStatus }) => [
    ...(type === 'LIVE_REMINDER' ? [] : [completionStatus]),
    ...(homeworkStatus ? [homeworkStatus] : []),
  ])
  // Also true for a day without tasks, such as one with just a meeting that has no homework. Such
  // a day has no pending tasks, but its status stays `AVAILABLE` because nothing has started.
  const isDone = tasks.every((status) => status === 'COMPLETED' || status === 'SUBMITTED' || status === 'COMMENTED')
  // With the tasks `COMPLETED` and `NOT_SUBMITTED`, the day has started but isn't done, so it
  // becomes `IN_PROGRESS`.
  const hasStarted = tasks.some((status) => status !== 'NOT_STARTED' && status !== 'NOT_SUBMITTED')
  let status: ZarvicLearningDay['status'] = 'AVAILABLE'
  // The lock comes first: a day in the future is `LOCKED` whatever its tasks say.
  if (day.starts > call.db.now()) status = 'LOCKED'
  else if (hasStarted) status = isDone ? 'COMPLETED' : 'IN_PROGRESS'
  return {
    id: day.id,
    date: formatChinaTime(day.starts).slice(0, 10),
    learningDayNumber: day.number,
    subjectId: day.subjectId,
    subjectName: subject?.name,
    subjectGrowthDescription: subject?.growthDescription,
    status,
    noPendingTasks: isDone,
    contents,
  }
}

function toSubjectResponse(
  subject: (typeof subjects)[number],
  allDays: Complete<ZarvicLearningDay>[],
): Complete<ZarvicSubject> {
  const days = allDays.filter(({ subjectId }) => subjectId === subject.id)
  // `every` is true for an empty list, so the check for `EMPTY` below has to come before the one
  // for `isDone`.
  const isDone = days.every(({ status }) => status === 'COMPLETED')
  const hasStarted = days.some(({ status }) => status === 'COMPLETED' || status === 'IN_PROGRESS')
  let status: ZarvicSubject['status'] = 'AVAILABLE'
  if (!days.length) status = 'EMPTY'
  else if (isDone) status = 'COMPLETED'
  else if (hasStarted) status = 'IN_PROGRESS'
  // Days are given by id only, because the overview already contains them in full in
  // `learningDays`.
  return { ...subject, status, learningDays: days.map(({ id }) => ({ id })) }
}

/** How much of a recording students have to listen to. */
const REQUIRED_SHARE = 0.9
/**
 * Limits how many seconds one report can add. It isn't the speed the student has really used.
 */
const MAX_PLAYBACK_SPEED = 2

/** In seconds. 0 if the content has no recording. */
const getAudioLength = ({ type, resourceId }: Content) => (type === 'COURSE' && findLesson(resourceId)?.seconds) || 0

/**
 * Counts distinct seconds, so replaying a passage adds nothing. A recording of 600 seconds
 * requires 540. Without a recording, 0 seconds are required, and the content counts as completed
 * at once.
 */
function getListeningProgress(db: Database, step: Step) {
  const requiredSeconds = Math.floor(getAudioLength(step.content) * REQUIRED_SHARE)
  const listenedSeconds = studyRecords(db).listened.get(getStepKey(step))?.seconds.size ?? 0
  return { requiredSeconds, listenedSeconds, completed: listenedSeconds >= requiredSeconds }
}

/**
 * Adds the seconds between two reports to those that the student has listened to, but not more than could play in that
 * time. So moving the slider to the end completes nothing.
 */
function recordListening(listened: ListeningRecord, position: number, time: number, state: string) {
  const lastReport = listened.playing
  if (lastReport && state !== 'START') {
    const elapsedSeconds = (time - lastReport.time) / 1000
    // If the last report was at second 10 and came 5 seconds ago, the limit is 10 + 5 × 2 + 1 =
    // 21. A jump to 300 then adds just the seconds 10 to 20. After a move backwards, `end` lies
    // before the start and the loop adds nothing.
    const maxPosition = lastReport.position + elapsedSeconds * MAX_PLAYBACK_SPEED + 1
    const end = Math.min(position, maxPosition)
    for (let second = Math.floor(lastReport.position); second < end; second++) listened.seconds.add(second)
  }
  // Any other state ends the stretch after its seconds were added. The next report then has
  // nothing to measure from, so the time of a pause isn't counted.
  listened.playing = state === 'START' || state === 'PLAYING' ? { position, time } : undefined
}

function completeLesson(db: Database, step: Step) {
  const isVideo = step.content.resourceType === 'VIDEO'
  const isPlayed = isVideo ? hasWatchedVideo(db, step) : getListeningProgress(db, step).completed
  if (!isPlayed) throwCode('ZV_MEDIA_NOT_COMPLETED')
  completeContent(studyRecords(db), step, db.now())
}

/**
 * A single class record of this student and lesson that is marked `whole` is enough.
 */
const hasWatchedVideo = (db: Database, { student, content }: Step) =>
  listening(db).classes.some(
    ({ studentId, courseId, whole }) => studentId === student.id && courseId === content.resourceId && whole,
  )

export default defineEndpoints({
  getZarvicLearningOverview: (call) => {
    const { period, student } = requireStudent(call)
    const { run, days } = period
    const now = call.db.now()
    const learningDays = days.map((day) => toDayResponse(call, student, day))
    // Takes the first day that starts later, so the days have to be in ascending order.
    const nextDay = days.find(({ starts }) => starts > now)
    return {
      activityId: run.id,
      studentId: student.id,
      strategyId: run.strategyId,
      deliveryMode: run.deliveryMode,
      periodName: run.name,
      currentLearningDayId: days.find(({ starts }) => starts <= now && now < starts + DAY)?.id,
      nextLearningDayAt: nextDay && formatIsoTime(nextDay.contents[0]?.openAt ?? nextDay.starts),
      subjects: subjects.map((subject) => toSubjectResponse(subject, learningDays)),
      learningDays,
    }
  },

  // Stores the start of the day in a set, so signing in twice on one day counts once.
  onlinePracticeSignIn: ({ db, requireUser, fields }) => {
    const { id } =
      findStudentByUser(db, Number(fields.activityId), requireUser().userId) ?? throwError(1, '您还不是本期学员')
    const { signIns } = studyRecords(db)
    signIns.set(id, (signIns.get(id) ?? new Set<number>()).add(startOfDay(db.now())))
  },

  updateZarvicContentProgress: (call) => {
    const { db, fields } = call
    const step = requireOpenContent(call, call.pathParam)
    const study = studyRecords(db)
    // Starting needs no proof, unlike completing, which is checked below for each kind of content.
    if (fields.completionStatus === 'IN_PROGRESS') return startContent(study, step)
    if (fields.completionStatus !== 'COMPLETED') return throwCode('ZV_REQUEST_INVALID')
    if (step.content.resourceType === 'IMG_TEXT') return completeLesson(db, step)
    // Only questionnaires are left. The server completes all other contents by itself when it receives the student's
    // work.
    return findSubmission(study.surveys, step)
      ? completeContent(study, step, db.now())
      : throwCode('ZV_PROGRESS_NOT_ALLOWED')
  },

  recordZarvicMediaProgress: (call) => {
    const { db, fields } = call
    const step = requireOpenContent(call, call.pathParam)
    const length = getAudioLength(step.content) || throwCode('ZV_MEDIA_DURATION_MISSING')
    const position = Number(fields.positionSeconds)
    // Written this way round to reject `NaN` as well, which `position < 0` would let through.
    if (!(position >= 0)) throwCode('ZV_REQUEST_INVALID')
    const { listened } = studyRecords(db)
    // The new record is stored before it is filled; `recordListening` then changes that same
    // object.
    const ownListened = listened.get(getStepKey(step)) ?? { seconds: new Set() }
    listened.set(getStepKey(step), ownListened)
    // `STATUS` just asks for the progress and leaves the current stretch untouched.
    if (fields.playbackState !== 'STATUS') {
      // The position is capped at the length, so no second past the end can count towards the
      // required share.
      recordListening(ownListened, Math.min(position, length), db.now(), fields.playbackState)
    }
    return getListeningProgress(db, step)
  },

  // Completes a lesson by the same rules as the progress update, but the content item also has to
  // match the `courseId` sent.
  saveFullStudy: (call) => {
    const { zarvicContentId, courseId } = call.fields
    const isMatch = ({ type, resourceId }: Content) => type === 'COURSE' && resourceId === Number(courseId)
    completeLesson(call.db, requireOpenContent(call, zarvicContentId, isMatch))
  },
})
