import { defineEndpoints, rejectRequest, rejectWithCode } from '../core/endpoints'
import { findByKey, toPageSize } from '../core/lists'
import { PARAGRAPH_SECONDS, paragraphs } from '../database/live/meeting'
import { RECORDINGS, getReplayDiagnostics, getReplayStudies } from './replays'
import { findLoggedInUser, jsonEndpoint } from './service'

/** Replays of class meetings: the video, its transcript, and what the app reports about them. */

const MAX_DIAGNOSTICS_BATCH = 12

const findRecording = (id: string) => findByKey(RECORDINGS, id) ?? rejectRequest('回放不存在或已过期')

const transcript = paragraphs.map(({ speaker, text }, i) => {
  const sentences = text.split(/(?<=[。？])/)
  return {
    start_time: i * PARAGRAPH_SECONDS * 1000,
    speaker_info: { username: speaker },
    sentences: sentences.map((sentence) => ({ words: [{ text: sentence }] })),
  }
})

export default defineEndpoints({
  getLiveRecordPlaybackUrl: ({ requireUser, pathParam, origin }) => {
    requireUser()
    const { videoPath, copyPath } = findRecording(pathParam)
    return { tencentUrl: videoPath && origin + videoPath, ossUrl: copyPath && origin + copyPath }
  },

  getLivePlaybackTranscription: ({ requireUser, fields }) => {
    requireUser()
    findRecording(fields.recordFileId)
    const firstIndex = Number(fields.pid) || 0 // The number of paragraphs that the app has loaded already.
    return { paragraphs: transcript.slice(firstIndex, firstIndex + toPageSize(fields.limit)) }
  },

  practiceLiveSaveStudyTime: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const activityId = Number(fields.activiteId) || 0
    const subject = fields.subject ?? ''
    const seconds = Number(fields.studyTime) || rejectRequest('学习时长有误')
    const progress = { seconds, isComplete: fields.fullStudy === '1', playType: Number(fields.playType) }
    const existingStudy = getReplayStudies(db).find(
      (study) => study.userId === userId && study.activityId === activityId && study.subject === subject,
    )
    if (!existingStudy) getReplayStudies(db).push({ userId, activityId, subject, ...progress })
    else if (seconds > existingStudy.seconds) Object.assign(existingStudy, progress)
  },

  '/web/meeting/tencent/replayDiagnostics': jsonEndpoint<{ events: object[] }>(
    ({ db, bearerToken, body: { events } }) => {
      findLoggedInUser(db, bearerToken)
      if (!Array.isArray(events) || !events.length) rejectWithCode(400, '没有记录')
      if (events.length > MAX_DIAGNOSTICS_BATCH) rejectWithCode(413, '记录过多')
      getReplayDiagnostics(db).push(...events)
      return new Response(null, { status: 204 })
    },
  ),
})
