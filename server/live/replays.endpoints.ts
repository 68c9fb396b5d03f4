import { family, lookUp, refuse, rowsAtOnce } from '../core/family'
import { PARAGRAPH_SECONDS, paragraphs } from '../world/live/meeting'
import { RECORDINGS, replayDiagnostics, replayStudies } from './replays'
import { jsonCall, memberOfLogin } from './service'

const LARGEST_BATCH = 12

const recordingOf = (id: string) => lookUp(RECORDINGS, id) ?? refuse(1, '回放不存在或已过期')

const transcript = paragraphs.map(({ speaker, text }, place) => ({
  start_time: place * PARAGRAPH_SECONDS * 1000,
  speaker_info: { username: speaker },
  sentences: text.split(/(?<=[。？])/).map((sentence) => ({ words: [{ text: sentence }] })),
}))

export default family({
  getLiveRecordPlaybackUrl: ({ me, rest, origin }) => {
    me()
    const { first, copy } = recordingOf(rest)
    return { tencentUrl: first && origin + first, ossUrl: copy && origin + copy }
  },

  getLivePlaybackTranscription: ({ me, fields }) => {
    me()
    recordingOf(fields.recordFileId)
    const from = Number(fields.pid) || 0
    return { paragraphs: transcript.slice(from, from + rowsAtOnce(fields.limit)) }
  },

  practiceLiveSaveStudyTime: ({ world, me, fields }) => {
    const meeting = { userId: me().userId, runId: Number(fields.activiteId) || 0, subject: fields.subject ?? '' }
    const seconds = Number(fields.studyTime) || refuse(1, '学习时长有误')
    const reached = { seconds, complete: fields.fullStudy === '1', playType: Number(fields.playType) }
    const known = replayStudies(world).find(
      ({ userId, runId, subject }) =>
        userId === meeting.userId && runId === meeting.runId && subject === meeting.subject,
    )
    if (!known) replayStudies(world).push({ ...meeting, ...reached })
    else if (seconds > known.seconds) Object.assign(known, reached)
  },

  '/web/meeting/tencent/replayDiagnostics': jsonCall<{ events: object[] }>(({ world, bearer, sent: { events } }) => {
    memberOfLogin(world, bearer)
    if (!Array.isArray(events) || !events.length) refuse(400, '没有记录')
    if (events.length > LARGEST_BATCH) refuse(413, '记录过多')
    replayDiagnostics(world).push(...events)
    return new Response(null, { status: 204 })
  }),
})
