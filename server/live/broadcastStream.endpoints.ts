/**
 * A mock stream in the format HLS, which all live broadcasts show. It never ends, because it repeats the first minute of
 * the recorded class meeting. `server/media/make/meeting.mjs` creates the segments of that minute.
 */

import { defineEndpoints } from '../core/endpoints'
import { PARAGRAPH_SECONDS } from '../database/live/meeting'
import { getBroadcasts } from './broadcasts'

/** Each segment shows one paragraph. */
const SEGMENT_SECONDS = PARAGRAPH_SECONDS
const SEGMENT_COUNT = 60 / SEGMENT_SECONDS

/** The playlist lists the current segment and the next five. They already exist, because the stream is a recording. */
const PLAYLIST_LENGTH = 6

export default defineEndpoints({
  /** Contains the address of the playlist with the segments, and the codecs, which that playlist can't contain. */
  '/broadcast/index.m3u8': {
    raw: () =>
      createPlaylistResponse(['#EXT-X-STREAM-INF:BANDWIDTH=60000,CODECS="vp09.00.21.08,opus"', 'segments.m3u8']),
  },

  '/broadcast/segments.m3u8': {
    raw: (_request, { db }) => {
      // The stream starts with the first broadcast, which is live when the server starts.
      const [{ startsAt }] = getBroadcasts(db)
      return createPlaylistResponse(getSegmentLines(db.now() - startsAt))
    },
  },
})

const createPlaylistResponse = (lines: string[]) =>
  new Response(['#EXTM3U', '#EXT-X-VERSION:7', ...lines, ''].join('\n'), {
    headers: { 'content-type': 'application/vnd.apple.mpegurl', 'cache-control': 'no-store' },
  })

/**
 * Returns the lines for the current segments. Their sequence numbers count from the start of the stream, because HLS
 * doesn't allow the numbers to decrease.
 */
function getSegmentLines(msSinceStart: number): string[] {
  const firstNumber = Math.floor(msSinceStart / 1000 / SEGMENT_SECONDS)
  /** How often the recording has started again before the first listed segment. */
  const repetitionCount = Math.floor(firstNumber / SEGMENT_COUNT)
  const lines = [
    `#EXT-X-TARGETDURATION:${SEGMENT_SECONDS}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstNumber}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${repetitionCount}`,
    '#EXT-X-MAP:URI="/media/meeting/init.mp4"',
  ]
  for (let sequenceNumber = firstNumber; sequenceNumber < firstNumber + PLAYLIST_LENGTH; sequenceNumber++) {
    const fileNumber = sequenceNumber % SEGMENT_COUNT
    const recordingStartsAgain = fileNumber === 0 && sequenceNumber > firstNumber
    if (recordingStartsAgain) lines.push('#EXT-X-DISCONTINUITY')
    lines.push(`#EXTINF:${SEGMENT_SECONDS},`, `/media/meeting/${fileNumber}.m4s`)
  }
  return lines
}
