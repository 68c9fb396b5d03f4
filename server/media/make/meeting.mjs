// Creates the video of the class meeting, and the segments of the live broadcasts:
// `npx tsx server/media/make/meeting.mjs`
//
// Both use open codecs, which every build of Chromium can play.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { PARAGRAPH_SECONDS, transcript } from '../../database/live/meeting.ts'
import { drawEmoji } from '../../core/pictures/icons.ts'
import { createSvg } from '../../core/pictures/svg.ts'
import { createMelody, getMelodyInput } from './audio.mjs'
import { launchBrowser } from './browser.mjs'
import { ffmpeg } from './ffmpeg.mjs'

const FRAMES_PER_SECOND = 5
const BROADCAST_SECONDS = 60
const SECONDS_PER_NOTE = 0.8

const folder = fileURLToPath(new URL('../meeting', import.meta.url))
const temporaryFolder = mkdtempSync(join(tmpdir(), 'meeting-'))
const recording = `${folder}/recording.webm`
const melodyFile = `${temporaryFolder}/melody.raw`

await renderSlides()
rmSync(folder, { recursive: true, force: true })
mkdirSync(folder)
createMelody(melodyFile, transcript.length * PARAGRAPH_SECONDS, SECONDS_PER_NOTE)
createRecording()
createSegments()
rmSync(temporaryFolder, { recursive: true })

/** Saves one picture for each paragraph. */
async function renderSlides() {
  const browser = await launchBrowser()
  const page = await browser.newPage({ viewport: { width: 768, height: 432 } })
  for (const [index, paragraph] of transcript.entries()) {
    await page.setContent(createSlideHtml(paragraph))
    await page.screenshot({ path: `${temporaryFolder}/${index}.png` })
  }
  await browser.close()
}

function createSlideHtml({ emojiName, chapterTitle, text }) {
  const emoji = createSvg(120, 120, [drawEmoji(emojiName, { x: 60, y: 60, size: 116 })])
  return `<!doctype html><meta charset="utf-8"><style>
    body { display: grid; place-content: center; place-items: center; gap: 14px; height: 410px; margin: 0; background: #33408a; color: #fff; font: 26px 'Noto Sans CJK SC' }
    div { display: grid; place-items: center; width: 168px; height: 168px; border-radius: 50%; background: #ffffff26 }
    h1, p { margin: 0 } h1 { font-size: 42px } p { color: #d5daf7 }
  </style>
  <div>${emoji}</div><h1>${chapterTitle}</h1><p>${text}</p>`
}

function createRecording() {
  ffmpeg(
    { '-framerate': `1/${PARAGRAPH_SECONDS}`, '-i': `${temporaryFolder}/%d.png` },
    getMelodyInput(melodyFile),
    {
      '-vf': `fps=${FRAMES_PER_SECOND}`,
      '-pix_fmt': 'yuv420p',
      '-c:v': 'libvpx-vp9',
      // A key frame at the start of each paragraph, because a segment of the broadcast can only begin with one.
      '-g': FRAMES_PER_SECOND * PARAGRAPH_SECONDS,
      // Slides hardly move, so they need little quality. The file is a part of the project and should be small.
      '-crf': 42,
      '-b:v': 0,
      '-threads': 2,
      '-cpu-used': 5,
      '-c:a': 'libopus',
      '-b:a': '14k',
      '-ar': 48_000,
    },
    recording,
  )
}

/** Cuts the first minute of the recording into segments. The mock server repeats them as a live broadcast. */
function createSegments() {
  const playlist = `${folder}/index.m3u8`
  ffmpeg(
    {
      '-i': recording,
      '-t': BROADCAST_SECONDS,
      '-c': 'copy',
      '-hls_time': PARAGRAPH_SECONDS,
      '-hls_playlist_type': 'vod',
      '-hls_segment_type': 'fmp4',
      '-hls_segment_filename': `${folder}/%d.m4s`,
    },
    playlist,
  )
  // The mock server creates another playlist, which never ends.
  rmSync(playlist)
}
