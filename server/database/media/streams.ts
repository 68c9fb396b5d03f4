import { readdirSync } from 'node:fs'
import { basename, join } from 'node:path'

/** The names of the videos that can also be played as a stream (HLS). */
const streamedVideos = new Set(readdirSync(join(import.meta.dirname, '../../media/hls')))

/** Returns the stream's URL for a video file such as `/media/rainbow-plate.webm`. Empty if the video has no stream. */
export function getStreamUrl(videoPath: string | undefined, origin: string): string {
  const name = basename(videoPath ?? '', '.webm')
  return streamedVideos.has(name) ? `${origin}/media/hls/${name}/index.m3u8` : ''
}
