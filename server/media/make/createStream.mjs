import { mkdirSync, rmSync } from 'node:fs'
import { basename, join } from 'node:path'
import { ffmpeg } from './ffmpeg.mjs'

const SEGMENT_SECONDS = 4

/** Creates a stream (HLS) from a video file in the media folder. */
export function createStream(mediaFolder, file) {
  const folder = join(mediaFolder, 'hls', basename(file, '.webm'))
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  ffmpeg(
    {
      '-i': join(mediaFolder, file),
      '-threads': 2,
      // The files are a part of the project, so a small size is more important than the quality.
      '-vf': 'scale=iw*2/3:-2',
      '-c:v': 'libx264',
      '-preset': 'veryfast',
      '-crf': 30,
      '-profile:v': 'main',
      '-pix_fmt': 'yuv420p',
      // A segment can only begin with a key frame.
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
