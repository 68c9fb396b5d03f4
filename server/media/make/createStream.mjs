// Creates a stream (HLS) from a video file: `node server/media/make/createStream.mjs rainbow-plate`.
import { mkdirSync, rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { ffmpeg } from './ffmpeg.mjs'

const SEGMENT_SECONDS = 4
const getMediaPath = (path) => fileURLToPath(new URL(`../${path}`, import.meta.url))

/** `name` is the name of the video file without its extension. */
export function createStream(name) {
  const folder = getMediaPath(`hls/${name}`)
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  ffmpeg(
    {
      '-i': getMediaPath(`${name}.webm`),
      '-threads': 2,
      '-vf': 'scale=iw*2/3:-2',
      '-c:v': 'libx264',
      '-preset': 'veryfast',
      '-crf': 30,
      '-profile:v': 'main',
      '-pix_fmt': 'yuv420p',
      '-force_key_frames': `expr:gte(t,n_forced*${SEGMENT_SECONDS})`,
      '-c:a': 'aac',
      '-b:a': '32k',
      '-hls_time': SEGMENT_SECONDS,
      '-hls_playlist_type': 'vod',
      // The other type of segments has the extension `.ts`, so all tools would take them for TypeScript.
      '-hls_segment_type': 'fmp4',
      '-hls_segment_filename': `${folder}/%d.m4s`,
    },
    `${folder}/index.m3u8`,
  )
}

const isStartedDirectly = process.argv[1] === fileURLToPath(import.meta.url)
if (isStartedDirectly) {
  for (const name of process.argv.slice(2)) createStream(name)
}
