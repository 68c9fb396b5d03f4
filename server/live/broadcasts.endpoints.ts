import { BROADCAST } from '../../src/apis/records/live'
import { family, refuse, type Call } from '../core/family'
import { html } from '../core/webPage'
import { inMs } from '../core/time'
import { pieceOf } from '../world/lessons/content'
import { broadcasts, statusOf } from './broadcasts'
import { PARAGRAPH_SECONDS } from '../world/live/meeting'

const NO_PHONE = 201
/** The stream goes round and round through so many pieces, and always lists the latest few. */
const PIECES = 12
const LISTED = 6

const broadcastOf = ({ world }: Call, id: string) =>
  broadcasts(world).find((one) => one.id === Number(id)) ?? refuse(1, '直播不存在')

const playlist = (lines: string[]) =>
  new Response(['#EXTM3U', '#EXT-X-VERSION:7', ...lines, ''].join('\n'), {
    headers: { 'content-type': 'application/vnd.apple.mpegurl', 'cache-control': 'no-store' },
  })

function latestPieces(now: number): string[] {
  // Counted from midnight: players keep these numbers in 32 bits.
  const first = Math.floor((now - new Date(now).setUTCHours(0, 0, 0, 0)) / 1000 / PARAGRAPH_SECONDS)
  const pieces = Array.from({ length: LISTED }, (_, i) => (first + i) % PIECES)
  return [
    `#EXT-X-TARGETDURATION:${PARAGRAPH_SECONDS}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(first / PIECES)}`,
    '#EXT-X-MAP:URI="/media/meeting/init.mp4"',
    ...pieces.flatMap((piece, i) => [
      ...(piece === 0 && i > 0 ? ['#EXT-X-DISCONTINUITY'] : []),
      `#EXTINF:${PARAGRAPH_SECONDS},`,
      `/media/meeting/${piece}.m4s`,
    ]),
  ]
}

export default family({
  getLiveInfo: (call) => {
    const { world, fields, origin } = call
    if (!call.me().telephone) refuse(NO_PHONE, '请先绑定手机号')
    const broadcast = broadcastOf(call, fields.id)
    if (broadcast.unpublished && fields.debugStatus !== 'true') refuse(1, '直播不存在')
    const status = statusOf(world, broadcast)
    const playable = status === BROADCAST.LIVE || status === BROADCAST.PREPARING
    const cover = `${origin}/static/cover/${broadcast.topic}-1.png`
    return {
      liveBroadcasting: {
        title: broadcast.title,
        introduction: html`${broadcast.about.map((text) => html`<p>${text}</p>`)}<img src="${cover}" />`.text,
        airtime: inMs(broadcast.airtime),
        playTime: status === BROADCAST.ENDED ? broadcast.seconds : 0,
        viewCount: broadcast.viewers,
        total: broadcast.courses.length,
        status,
        detailPictureUrl: cover,
      },
      onLineCount: broadcast.watching,
      status: playable,
      systemTime: inMs(world.now()),
      rtmpPullUrl: playable ? `rtmp://${new URL(origin).hostname}/broadcast` : undefined,
      hlsPullUrl: playable ? `${origin}/broadcast/index.m3u8` : undefined,
    }
  },

  getViewCount: (call) => {
    const broadcast = broadcastOf(call, call.fields.id)
    if (call.fields.type === 'add') {
      broadcast.watching++
      broadcast.viewers++
    }
    if (call.fields.type === 'subtract') broadcast.watching = Math.max(0, broadcast.watching - 1)
    return { onLineCount: broadcast.watching }
  },

  getLiveCourse: (call) => {
    const courses = broadcastOf(call, call.fields.broadcastId).courses.flatMap((id) => pieceOf('course', id) ?? [])
    return {
      courseList: courses.map(({ id, cover, title }) => ({ courseId: id, courseLogo: cover, courseTitle: title })),
      total: courses.length,
    }
  },

  '/broadcast/index.m3u8': {
    raw: () => playlist(['#EXT-X-STREAM-INF:BANDWIDTH=60000,CODECS="vp09.00.21.08,opus"', 'pieces.m3u8']),
  },
  '/broadcast/pieces.m3u8': { raw: (_, { world }) => playlist(latestPieces(world.now())) },
})
