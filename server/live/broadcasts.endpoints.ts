import { BROADCAST_STATUS } from '../../src/apis/records/live'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { html } from '../core/webPage'
import { inMilliseconds } from '../core/time'
import { findLesson } from '../database/lessons/lessons'
import { getBroadcasts, getBroadcastStatus } from './broadcasts'
import { PARAGRAPH_SECONDS } from '../database/live/meeting'

/** Live broadcasts that play in the app itself: their page, and the stream, which repeats a recording. */

/** The code to which the app responds by asking for a phone number. */
const PHONE_REQUIRED = 201
/** The number of segments in the recording that the stream repeats. */
const SEGMENT_COUNT = 12
/** The number of segments in the playlist. The playlist of a live stream lists only the newest segments. */
const PLAYLIST_LENGTH = 6

const findBroadcast = ({ db }: Call, id: string) =>
  getBroadcasts(db).find((broadcast) => broadcast.id === Number(id)) ?? rejectRequest('直播不存在')

const createPlaylistResponse = (lines: string[]) =>
  new Response(['#EXTM3U', '#EXT-X-VERSION:7', ...lines, ''].join('\n'), {
    headers: { 'content-type': 'application/vnd.apple.mpegurl', 'cache-control': 'no-store' },
  })

/** Returns the lines of an HLS playlist with the segments that are on the air now. */
function createLivePlaylist(now: number): string[] {
  // The segments are numbered from midnight and not from 1970, because some players can't handle such large numbers.
  const secondsSinceMidnight = (now - new Date(now).setUTCHours(0, 0, 0, 0)) / 1000
  const firstNumber = Math.floor(secondsSinceMidnight / PARAGRAPH_SECONDS)
  const segments = Array.from({ length: PLAYLIST_LENGTH }, (_, i) => (firstNumber + i) % SEGMENT_COUNT)
  return [
    `#EXT-X-TARGETDURATION:${PARAGRAPH_SECONDS}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstNumber}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(firstNumber / SEGMENT_COUNT)}`,
    '#EXT-X-MAP:URI="/media/meeting/init.mp4"',
    ...segments.flatMap((segment, i) => {
      const recordingStartsAgain = segment === 0 && i > 0
      return [
        ...(recordingStartsAgain ? ['#EXT-X-DISCONTINUITY'] : []),
        `#EXTINF:${PARAGRAPH_SECONDS},`,
        `/media/meeting/${segment}.m4s`,
      ]
    }),
  ]
}

export default defineEndpoints({
  getLiveInfo: (call) => {
    const { db, fields, origin } = call
    if (!call.requireUser().telephone) rejectWithCode(PHONE_REQUIRED, '请先绑定手机号')
    const broadcast = findBroadcast(call, fields.id)
    // The app's preview pages, on which the staff check a broadcast, send `debugStatus`.
    if (broadcast.isUnpublished && fields.debugStatus !== 'true') rejectRequest('直播不存在')
    const status = getBroadcastStatus(db, broadcast)
    const hasStream = status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.PREPARING
    const coverUrl = `${origin}/static/cover/${broadcast.topic}-1.png`
    const paragraphs = broadcast.introduction.map((text) => html`<p>${text}</p>`)
    return {
      liveBroadcasting: {
        title: broadcast.title,
        introduction: html`${paragraphs}<img src="${coverUrl}" />`.text,
        airtime: inMilliseconds(broadcast.airtime),
        playTime: status === BROADCAST_STATUS.ENDED ? broadcast.durationSeconds : 0,
        viewCount: broadcast.totalViewers,
        total: broadcast.courseIds.length,
        status,
        detailPictureUrl: coverUrl,
      },
      onLineCount: broadcast.currentViewers,
      status: hasStream,
      systemTime: inMilliseconds(db.now()),
      rtmpPullUrl: hasStream ? `rtmp://${new URL(origin).hostname}/broadcast` : undefined,
      hlsPullUrl: hasStream ? `${origin}/broadcast/index.m3u8` : undefined,
    }
  },

  /** The app also reports with this call that the user has opened or closed the page. */
  getViewCount: (call) => {
    const broadcast = findBroadcast(call, call.fields.id)
    if (call.fields.type === 'add') {
      broadcast.currentViewers++
      broadcast.totalViewers++
    }
    if (call.fields.type === 'subtract') broadcast.currentViewers = Math.max(0, broadcast.currentViewers - 1)
    return { onLineCount: broadcast.currentViewers }
  },

  getLiveCourse: (call) => {
    const { courseIds } = findBroadcast(call, call.fields.broadcastId)
    const courses = courseIds.map((id) => findLesson('course', id)).filter((course) => course !== undefined)
    return {
      courseList: courses.map(({ id, cover, title }) => ({ courseId: id, courseLogo: cover, courseTitle: title })),
      total: courses.length,
    }
  },

  '/broadcast/index.m3u8': {
    raw: () => createPlaylistResponse(['#EXT-X-STREAM-INF:BANDWIDTH=60000,CODECS="vp09.00.21.08,opus"', 'pieces.m3u8']),
  },
  '/broadcast/pieces.m3u8': { raw: (_, { db }) => createPlaylistResponse(createLivePlaylist(db.now())) },
})
