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
  type PlaybackReport,
  type StudentItem,
} from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireOpenItem } from './access'

export default defineEndpoints({
  /** The student has started or completed a content item. */
  updateZarvicContentProgress: (call) => {
    const { db, fields } = call
    const studentItem = requireOpenItem(call, call.pathParam)
    if (fields.completionStatus === 'IN_PROGRESS') {
      startItem(getStudyRecords(db), studentItem)
      return
    }
    if (fields.completionStatus !== 'COMPLETED') return rejectWithZarvicCode('ZV_REQUEST_INVALID')
    const isArticle = studentItem.contentItem.resourceType === 'IMG_TEXT'
    if (isArticle) completeLesson(db, studentItem)
    else completeQuestionnaire(db, studentItem)
  },

  /**
   * Records how far the student has listened, and returns the progress. While a recording is playing, the app reports
   * the position every few seconds. With the state `STATUS`, the app reports nothing, and only asks for the progress.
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
      const { listeningRecords } = getStudyRecords(db)
      const record = getOrCreate(listeningRecords, getStudyKey(studentItem), () => ({
        listenedSeconds: new Set<number>(),
      }))
      const report = { positionSeconds, reportedAt: db.now() }
      // This compares the new report with the last one, which is replaced afterwards.
      addListenedSeconds(record, report)
      // The app also reports `START` when a recording continues after it had to load.
      const isPlaying = fields.playbackState === 'START' || fields.playbackState === 'PLAYING'
      record.lastPlayingReport = isPlaying ? report : undefined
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
 * Completes a questionnaire, or rejects the call if the student hasn't answered it. Items of other types have no such
 * answers, so they are rejected, too. The endpoints that receive the student's work complete them.
 */
function completeQuestionnaire(db: Database, studentItem: StudentItem) {
  const study = getStudyRecords(db)
  const hasAnswered = findSubmission(study.questionnaireAnswers, studentItem) !== undefined
  if (!hasAnswered) return rejectWithZarvicCode('ZV_PROGRESS_NOT_ALLOWED')
  completeItem(study, studentItem, db.now())
}

/**
 * Completes a lesson, or rejects the call if the student hasn't watched the video or listened to the recording. This
 * also applies to articles with a recording. For those without one, the app alone decides when the student has read
 * them.
 */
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

/**
 * Returns how much of a recording the student has listened to. If the item has no recording, this is always
 * `completed`.
 */
function getListeningProgress(db: Database, studentItem: StudentItem) {
  const requiredSeconds = Math.floor(getRecordingSeconds(studentItem.contentItem) * REQUIRED_SHARE)
  const record = getStudyRecords(db).listeningRecords.get(getStudyKey(studentItem))
  const listenedSeconds = record?.listenedSeconds.size ?? 0
  return { requiredSeconds, listenedSeconds, completed: listenedSeconds >= requiredSeconds }
}

/** Returns the length of the recording, or 0 if the content item has none. */
function getRecordingSeconds({ type, resourceId }: ContentItem): number {
  if (type !== 'COURSE') return 0
  return findLessonById(resourceId)?.audioSeconds ?? 0
}

const MAX_PLAYBACK_SPEED = 2

/** The time between two reports isn't exact, since each of them takes a moment to arrive. */
const TOLERANCE_SECONDS = 1

/**
 * Adds the seconds to which the student has listened since the last report, if the recording was playing then. Adds no
 * more seconds than can be played in that time, so moving the slider to the end doesn't complete the lesson.
 */
function addListenedSeconds(
  { lastPlayingReport, listenedSeconds }: ListeningRecord,
  { positionSeconds, reportedAt }: PlaybackReport,
) {
  if (!lastPlayingReport) return
  const elapsedSeconds = (reportedAt - lastPlayingReport.reportedAt) / 1000
  const maxPlayedSeconds = elapsedSeconds * MAX_PLAYBACK_SPEED + TOLERANCE_SECONDS
  const endSeconds = Math.min(positionSeconds, lastPlayingReport.positionSeconds + maxPlayedSeconds)
  for (let second = Math.floor(lastPlayingReport.positionSeconds); second < endSeconds; second++) {
    listenedSeconds.add(second)
  }
}
