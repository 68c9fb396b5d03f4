/** Live broadcasts that play in the app itself: their page, and the stream, which repeats a recording. */

import { BROADCAST_STATUS } from '../../src/apis/records/live'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { html } from '../core/webPage'
import { sendAsMilliseconds } from '../core/time'
import { findLesson } from '../database/lessons/lessons'
import { PARAGRAPH_SECONDS } from '../database/live/meeting'
import { getBroadcasts, getBroadcastStatus } from './broadcasts'

/** The code to which the app responds by asking for a phone number. */
const PHONE_REQUIRED = 201
const NOT_FOUND = '直播不存在'

// The stream repeats the first minute of the recorded class meeting. Each segment shows one paragraph.
const SEGMENT_SECONDS = PARAGRAPH_SECONDS
const SEGMENT_COUNT = 60 / SEGMENT_SECONDS
/** The playlist lists the current segment and the next five. They already exist, because the stream is a recording. */
const PLAYLIST_LENGTH = 6

const requireBroadcast = ({ db }: Call, id: string) =>
  getBroadcasts(db).find((broadcast) => broadcast.id === Number(id)) ?? rejectRequest(NOT_FOUND)

const createPlaylistResponse = (lines: string[]) =>
  new Response(['#EXTM3U', '#EXT-X-VERSION:7', ...lines, ''].join('\n'), {
    headers: { 'content-type': 'application/vnd.apple.mpegurl', 'cache-control': 'no-store' },
  })

/**
 * Returns the lines of the current playlist. The segments are numbered from the start of the stream, because HLS
 * doesn't allow the numbers to decrease.
 */
function getLivePlaylistLines(msSinceStart: number): string[] {
  const firstNumber = Math.floor(msSinceStart / 1000 / SEGMENT_SECONDS)
  const lines = [
    `#EXT-X-TARGETDURATION:${SEGMENT_SECONDS}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstNumber}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(firstNumber / SEGMENT_COUNT)}`,
    '#EXT-X-MAP:URI="/media/meeting/init.mp4"',
  ]
  for (let number = firstNumber; number < firstNumber + PLAYLIST_LENGTH; number++) {
    const segment = number % SEGMENT_COUNT
    const recordingStartsAgain = segment === 0 && number > firstNumber
    if (recordingStartsAgain) lines.push('#EXT-X-DISCONTINUITY')
    lines.push(`#EXTINF:${SEGMENT_SECONDS},`, `/media/meeting/${segment}.m4s`)
  }
  return lines
}

export default defineEndpoints({
  getLiveInfo: (call) => {
    const { db, fields, origin } = call
    if (!call.requireUser().telephone) rejectWithCode(PHONE_REQUIRED, '请先绑定手机号')
    const broadcast = requireBroadcast(call, fields.id)
    const isPreviewPage = fields.debugStatus === 'true'
    if (broadcast.isPreviewOnly && !isPreviewPage) rejectRequest(NOT_FOUND)
    const status = getBroadcastStatus(db, broadcast)
    const hasStream = status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.PREPARING
    const coverUrl = `${origin}/static/cover/${broadcast.topic}-1.png`
    const paragraphs = broadcast.introduction.map((text) => html`<p>${text}</p>`)
    return {
      liveBroadcasting: {
        title: broadcast.title,
        introduction: html`${paragraphs}<img src="${coverUrl}" />`.text,
        airtime: sendAsMilliseconds(broadcast.startsAt),
        playTime: status === BROADCAST_STATUS.ENDED ? broadcast.durationMs / 1000 : 0,
        viewCount: broadcast.totalViewers,
        total: broadcast.courseIds.length,
        status,
        detailPictureUrl: coverUrl,
      },
      onLineCount: broadcast.currentViewers,
      // Unlike the `status` of the broadcast above, this only says whether the stream can be played.
      status: hasStream,
      systemTime: sendAsMilliseconds(db.now()),
      rtmpPullUrl: hasStream ? `rtmp://${new URL(origin).hostname}/broadcast` : undefined,
      hlsPullUrl: hasStream ? `${origin}/broadcast/index.m3u8` : undefined,
    }
  },

  /** The app also reports with this call that the user has opened or closed the page. */
  getViewCount: (call) => {
    const broadcast = requireBroadcast(call, call.fields.id)
    if (call.fields.type === 'add') {
      broadcast.currentViewers++
      broadcast.totalViewers++
    }
    if (call.fields.type === 'subtract') broadcast.currentViewers = Math.max(0, broadcast.currentViewers - 1)
    return { onLineCount: broadcast.currentViewers }
  },

  getLiveCourse: (call) => {
    const { courseIds } = requireBroadcast(call, call.fields.broadcastId)
    const courses = courseIds.map((id) => findLesson('course', id)).filter((course) => course !== undefined)
    return {
      courseList: courses.map(({ id, cover, title }) => ({ courseId: id, courseLogo: cover, courseTitle: title })),
      total: courses.length,
    }
  },

  '/broadcast/index.m3u8': {
    raw: () =>
      createPlaylistResponse(['#EXT-X-STREAM-INF:BANDWIDTH=60000,CODECS="vp09.00.21.08,opus"', 'segments.m3u8']),
  },
  '/broadcast/segments.m3u8': {
    raw: (_request, { db }) => {
      // All broadcasts have the same stream. It starts with the first of them, which is live when the server starts.
      const [{ startsAt }] = getBroadcasts(db)
      return createPlaylistResponse(getLivePlaylistLines(db.now() - startsAt))
    },
  },
})
