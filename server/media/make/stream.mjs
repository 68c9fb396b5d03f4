// Offers a recorded film as a stream too: `node server/media/make/stream.mjs rainbow-plate`.
import { mkdirSync, rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { ffmpeg } from './sound.mjs'

const pieceSeconds = 4
const at = (path) => fileURLToPath(new URL(`../${path}`, import.meta.url))

export function cutStream(name) {
  const folder = at(`hls/${name}`)
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  const options = {
    '-i': at(`${name}.webm`),
    '-threads': 2,
    '-vf': 'scale=iw*2/3:-2',
    '-c:v': 'libx264',
    '-preset': 'veryfast',
    '-crf': 30,
    '-profile:v': 'main',
    '-pix_fmt': 'yuv420p',
    '-force_key_frames': `expr:gte(t,n_forced*${pieceSeconds})`,
    '-c:a': 'aac',
    '-b:a': '32k',
    '-hls_time': pieceSeconds,
    '-hls_playlist_type': 'vod',
    // Not the older kind of pieces, whose ending every tool here would take for TypeScript.
    '-hls_segment_type': 'fmp4',
    '-hls_segment_filename': `${folder}/%d.m4s`,
  }
  ffmpeg(...Object.entries(options).flat().map(String), `${folder}/index.m3u8`)
}

if (process.argv[1] === fileURLToPath(import.meta.url)) process.argv.slice(2).forEach(cutStream)
