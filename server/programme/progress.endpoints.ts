/** The endpoints to which the app reports a student's progress with a content item. */

import type { Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import { findLessonById } from '../database/lessons/lessons'
import { getClassStudyRecords } from '../database/player/classStudyRecords'
import type { ContentItem } from '../database/programme/periods'
import {
  completeItem,
  findSubmission,
  getStudyKey,
  startItem,
  type ListeningRecord,
  type StudentItem,
} from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireOpenItem } from './access'

export default defineEndpoints({
  updateZarvicContentProgress: (call) => {
    const { db, fields } = call
    const studentItem = requireOpenItem(call, call.pathParam)
    if (fields.completionStatus === 'IN_PROGRESS') {
      startItem(getStudyRecords(db), studentItem)
    } else if (fields.completionStatus === 'COMPLETED') {
      completeArticleOrQuestionnaire(db, studentItem)
    } else {
      return rejectWithZarvicCode('ZV_REQUEST_INVALID')
    }
  },

  /**
   * While a recording is playing, the app reports the position every few seconds. With the state `STATUS` it reports
   * nothing, and only asks for the progress.
   */
  recordZarvicMediaProgress: (call) => {
    const { db, fields } = call
    const studentItem = requireOpenItem(call, call.pathParam)
    const recordingSeconds = getRecordingSeconds(studentItem.contentItem)
    if (!recordingSeconds) return rejectWithZarvicCode('ZV_MEDIA_DURATION_MISSING')
    const sentSeconds = Number(fields.positionSeconds)
    if (Number.isNaN(sentSeconds) || sentSeconds < 0) return rejectWithZarvicCode('ZV_REQUEST_INVALID')

    if (fields.playbackState !== 'STATUS') {
      const positionSeconds = Math.min(sentSeconds, recordingSeconds)
      const record = getOrCreateListeningRecord(db, studentItem)
      addListenedSeconds(record, { positionSeconds, reportedAt: db.now() })
      // The app also reports `START` when a recording continues after it had to load.
      const isPlaying = fields.playbackState === 'START' || fields.playbackState === 'PLAYING'
      record.lastPlayingReport = isPlaying ? { positionSeconds, reportedAt: db.now() } : undefined
    }
    return getListeningProgress(db, studentItem)
  },

  /**
   * Completes a lesson that the student has listened to or watched. For articles, the app uses
   * `updateZarvicContentProgress`.
   */
  saveFullStudy: (call) => {
    const { zarvicContentId, courseId } = call.fields
    const isRequestedLesson = ({ type, resourceId }: ContentItem) =>
      type === 'COURSE' && resourceId === Number(courseId)
    completeLesson(call.db, requireOpenItem(call, zarvicContentId, isRequestedLesson))
  },
})

/**
 * The app completes recordings and videos with `saveFullStudy`. All other content items are completed by the endpoints
 * that receive the student's work.
 */
function completeArticleOrQuestionnaire(db: Database, studentItem: StudentItem) {
  if (studentItem.contentItem.resourceType === 'IMG_TEXT') {
    completeLesson(db, studentItem)
    return
  }
  // Only questionnaires have such answers, so this rejects the call for all other content items.
  const study = getStudyRecords(db)
  const hasAnswered = findSubmission(study.questionnaireAnswers, studentItem) !== undefined
  if (!hasAnswered) return rejectWithZarvicCode('ZV_PROGRESS_NOT_ALLOWED')
  completeItem(study, studentItem, db.now())
}

/** Rejects the call if the student hasn't listened to the recording or watched the video. */
function completeLesson(db: Database, studentItem: StudentItem) {
  const isVideo = studentItem.contentItem.resourceType === 'VIDEO'
  const wasPlayed = isVideo ? hasWatchedVideo(db, studentItem) : getListeningProgress(db, studentItem).completed
  if (!wasPlayed) return rejectWithZarvicCode('ZV_MEDIA_NOT_COMPLETED')
  completeItem(getStudyRecords(db), studentItem, db.now())
}

const hasWatchedVideo = (db: Database, { student, contentItem }: StudentItem) =>
  getClassStudyRecords(db).some(
    ({ studentId, courseId, isCompleted }) =>
      studentId === student.id && courseId === contentItem.resourceId && isCompleted,
  )

/** Students have to listen to this share of a recording. */
const REQUIRED_SHARE = 0.9

/** Lessons without a recording require no listening, so they are always `completed`. */
function getListeningProgress(db: Database, studentItem: StudentItem) {
  const requiredSeconds = Math.floor(getRecordingSeconds(studentItem.contentItem) * REQUIRED_SHARE)
  const listenedSeconds = getOrCreateListeningRecord(db, studentItem).listenedSeconds.size
  return { requiredSeconds, listenedSeconds, completed: listenedSeconds >= requiredSeconds }
}

/** Returns 0 if the content item has no recording. */
function getRecordingSeconds({ type, resourceId }: ContentItem): number {
  if (type !== 'COURSE') return 0
  return findLessonById(resourceId)?.audioSeconds ?? 0
}

const getOrCreateListeningRecord = (db: Database, studentItem: StudentItem): ListeningRecord =>
  getOrCreate(getStudyRecords(db).listeningRecords, getStudyKey(studentItem), () => ({ listenedSeconds: new Set() }))

const MAX_PLAYBACK_SPEED = 2
/** The time between two reports isn't exact, since each of them takes a moment to arrive. */
const TOLERANCE_SECONDS = 1

/**
 * If the recording was playing at the time of the last report, the student has listened to the seconds since then. Adds
 * no more of them than can be played in that time, so moving the slider to the end doesn't complete the lesson.
 */
function addListenedSeconds(
  { lastPlayingReport, listenedSeconds }: ListeningRecord,
  { positionSeconds, reportedAt }: NonNullable<ListeningRecord['lastPlayingReport']>,
) {
  if (!lastPlayingReport) return
  const elapsedSeconds = (reportedAt - lastPlayingReport.reportedAt) / 1000
  const maxPlayedSeconds = elapsedSeconds * MAX_PLAYBACK_SPEED + TOLERANCE_SECONDS
  const endSeconds = Math.min(positionSeconds, lastPlayingReport.positionSeconds + maxPlayedSeconds)
  for (let second = Math.floor(lastPlayingReport.positionSeconds); second < endSeconds; second++) {
    listenedSeconds.add(second)
  }
}
