/** The endpoints for replays of class meetings: the video, its transcript, and what the app reports about them. */

import { defineEndpoints, throwRejection, throwRejectionWithCode } from '../core/endpoints'
import { findByKey, toPageSize } from '../core/lists'
import { PARAGRAPH_SECONDS, transcript } from '../database/live/meeting'
import { RECORDINGS, getReplayDiagnostics, getReplayProgress } from './replays'
import { jsonEndpoint } from './service'
import { requireLoggedInUser } from './tokens'

const MAX_DIAGNOSTICS_BATCH = 12

const requireRecording = (id: string) => findByKey(RECORDINGS, id) ?? throwRejection('回放不存在或已过期')

/** The transcript as the app receives it. All recordings have the same one. */
const paragraphs = transcript.map(({ speaker, text }, i) => {
  // The sentences keep their punctuation marks.
  const sentences = text.split(/(?<=[。？])/)
  return {
    start_time: i * PARAGRAPH_SECONDS * 1000,
    speaker_info: { username: speaker },
    // The app shows only the first of the `words`, which contains the whole sentence.
    sentences: sentences.map((sentence) => ({ words: [{ text: sentence }] })),
  }
})

export default defineEndpoints({
  /** The addresses of the video and of its copy. */
  getLiveRecordPlaybackUrl: ({ requireUser, pathParam, origin }) => {
    requireUser()
    const { videoPath, copyPath } = requireRecording(pathParam)
    const toUrl = (path: string | undefined) => path && `${origin}${path}`
    return { tencentUrl: toUrl(videoPath), ossUrl: toUrl(copyPath) }
  },

  /** The next paragraphs of the transcript. */
  getLivePlaybackTranscription: ({ requireUser, fields }) => {
    requireUser()
    requireRecording(fields.recordFileId)
    // `pid` is the number of paragraphs that the app has already loaded.
    const loadedCount = Number(fields.pid) || 0
    return { paragraphs: paragraphs.slice(loadedCount, loadedCount + toPageSize(fields.limit)) }
  },

  /** Saves how far the user has watched a replay. The app identifies the replay only by its activity and subject. */
  practiceLiveSaveStudyTime: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const activityId = Number(fields.activiteId) || 0
    const subject = fields.subject ?? ''
    // Despite its name, `studyTime` is the position in the video at which the user has stopped.
    const seconds = Number(fields.studyTime)
    const isPositive = seconds > 0 // False for `NaN`, too.
    if (!isPositive) throwRejection('学习时长有误')
    const progress = { seconds, isComplete: fields.fullStudy === '1', playType: Number(fields.playType) }

    const savedProgress = getReplayProgress(db).find(
      (saved) => saved.userId === userId && saved.activityId === activityId && saved.subject === subject,
    )
    if (!savedProgress) {
      getReplayProgress(db).push({ userId, activityId, subject, ...progress })
      return
    }
    // Users may watch an earlier part again, so only the furthest position counts. The app sends `fullStudy` only with
    // the last position, so a replay that is complete stays complete.
    if (seconds > savedProgress.seconds) Object.assign(savedProgress, progress)
  },

  /** Stores records of errors. Unlike the other requests, this one contains JSON and has no signature. */
  '/web/meeting/tencent/replayDiagnostics': jsonEndpoint<{ events: object[] }>(
    ({ db, bearerToken, body: { events } }) => {
      requireLoggedInUser(db, bearerToken)
      if (!Array.isArray(events) || !events.length) throwRejectionWithCode(400, '没有记录')
      if (events.length > MAX_DIAGNOSTICS_BATCH) throwRejectionWithCode(413, '记录过多')
      getReplayDiagnostics(db).push(...events)
      return new Response(null, { status: 204 })
    },
  ),
})
