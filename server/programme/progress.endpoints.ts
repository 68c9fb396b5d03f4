import type { Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import { getPlaybackRecords } from '../database/player/playbackRecords'
import { findLessonById } from '../database/lessons/lessons'
import type { Content } from '../database/programme/periods'
import {
  completeContent,
  findSubmission,
  getStudyKey,
  startContent,
  type ListeningRecord,
  type StudentContent,
} from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireOpenContent, throwCode } from './access'

/** The app reports how far a student has come with a content item. */

export default defineEndpoints({
  updateZarvicContentProgress: (call) => {
    const { db, fields } = call
    const studentContent = requireOpenContent(call, call.pathParam)
    const study = getStudyRecords(db)
    if (fields.completionStatus === 'IN_PROGRESS') return startContent(study, studentContent)
    if (fields.completionStatus !== 'COMPLETED') return throwCode('ZV_REQUEST_INVALID')
    if (studentContent.content.resourceType === 'IMG_TEXT') return completeLesson(db, studentContent)
    // The app can complete a questionnaire after it has sent the answers. The server completes everything else by
    // itself.
    const hasAnswered = findSubmission(study.questionnaireAnswers, studentContent) !== undefined
    if (!hasAnswered) return throwCode('ZV_PROGRESS_NOT_ALLOWED')
    return completeContent(study, studentContent, db.now())
  },

  /**
   * The app reports the position of a recording every few seconds, and asks for the progress with the state `STATUS`.
   */
  recordZarvicMediaProgress: (call) => {
    const { db, fields } = call
    const studentContent = requireOpenContent(call, call.pathParam)
    const length = getAudioLength(studentContent.content) || throwCode('ZV_MEDIA_DURATION_MISSING')
    const sentPosition = Number(fields.positionSeconds)
    if (!(sentPosition >= 0)) return throwCode('ZV_REQUEST_INVALID')
    if (fields.playbackState !== 'STATUS') {
      const position = Math.min(sentPosition, length)
      recordListening(getOrCreateListeningRecord(db, studentContent), position, db.now(), fields.playbackState)
    }
    return getListeningProgress(db, studentContent)
  },

  /** Completes a lesson that the student has listened to or watched. For articles, the app uses the first endpoint. */
  saveFullStudy: (call) => {
    const { zarvicContentId, courseId } = call.fields
    const isExpected = ({ type, resourceId }: Content) => type === 'COURSE' && resourceId === Number(courseId)
    completeLesson(call.db, requireOpenContent(call, zarvicContentId, isExpected))
  },
})

/** Rejects the call if the student hasn't listened to the recording or watched the video. */
function completeLesson(db: Database, studentContent: StudentContent) {
  const isVideo = studentContent.content.resourceType === 'VIDEO'
  const wasPlayed = isVideo ? hasWatchedVideo(db, studentContent) : getListeningProgress(db, studentContent).completed
  if (!wasPlayed) throwCode('ZV_MEDIA_NOT_COMPLETED')
  completeContent(getStudyRecords(db), studentContent, db.now())
}

const hasWatchedVideo = (db: Database, { student, content }: StudentContent) =>
  getPlaybackRecords(db).classStudyRecords.some(
    ({ studentId, courseId, isCompleted }) =>
      studentId === student.id && courseId === content.resourceId && isCompleted,
  )

/** Students have to listen to this share of a recording. */
const REQUIRED_SHARE = 0.9

/** Lessons without a recording require no listening, so they are always `completed`. */
function getListeningProgress(db: Database, studentContent: StudentContent) {
  const requiredSeconds = Math.floor(getAudioLength(studentContent.content) * REQUIRED_SHARE)
  const listenedSeconds = getOrCreateListeningRecord(db, studentContent).listenedSeconds.size
  return { requiredSeconds, listenedSeconds, completed: listenedSeconds >= requiredSeconds }
}

/** The length in seconds. 0 if the content item has no recording. */
const getAudioLength = ({ type, resourceId }: Content) =>
  (type === 'COURSE' && findLessonById(resourceId)?.seconds) || 0

const getOrCreateListeningRecord = (db: Database, studentContent: StudentContent): ListeningRecord =>
  getOrCreate(getStudyRecords(db).listening, getStudyKey(studentContent), () => ({ listenedSeconds: new Set() }))

const MAX_PLAYBACK_SPEED = 2

/**
 * Adds the seconds between the last two reports to those that the student has listened to. It adds no more than can be
 * played in that time, so moving the slider to the end doesn't complete the lesson.
 *
 * The app also reports `START` when a recording continues after it had to load. That doesn't interrupt the listening.
 */
function recordListening(record: ListeningRecord, position: number, reportedAt: number, playbackState: string) {
  const { playingReport } = record
  if (playingReport) {
    const elapsedSeconds = (reportedAt - playingReport.reportedAt) / 1000
    const maxPosition = playingReport.position + elapsedSeconds * MAX_PLAYBACK_SPEED + 1
    const endPosition = Math.min(position, maxPosition)
    for (let second = Math.floor(playingReport.position); second < endPosition; second++) {
      record.listenedSeconds.add(second)
    }
  }
  const isPlaying = playbackState === 'START' || playbackState === 'PLAYING'
  record.playingReport = isPlaying ? { position, reportedAt } : undefined
}
