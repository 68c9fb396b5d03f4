// Records the class meeting again, and cuts the broadcasts' stream from it: `npx tsx server/media/make/meeting.mjs`.
// In open codecs, which every build of Chromium plays.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { PARAGRAPH_SECONDS, paragraphs } from '../../database/live/meeting.ts'
import { art, svg } from '../../core/pictures/artwork.ts'
import { ffmpeg, tune, tuneInput } from './sound.mjs'

const framesPerSecond = 5
const streamSeconds = 60
const folder = fileURLToPath(new URL('../meeting', import.meta.url))
const scratch = mkdtempSync(join(tmpdir(), 'meeting-'))
const flags = (options) => Object.entries(options).flat().map(String)

const slide = (paragraph) => `<!doctype html><meta charset="utf-8"><style>
    body { display: grid; place-content: center; place-items: center; gap: 14px; height: 410px; margin: 0; background: #33408a; color: #fff; font: 26px 'Noto Sans CJK SC' }
    div { display: grid; place-items: center; width: 168px; height: 168px; border-radius: 50%; background: #ffffff26 }
    h1, p { margin: 0 } h1 { font-size: 42px } p { color: #d5daf7 }
  </style>
  <div>${svg(120, 120, art(paragraph.art, 60, 60, 116))}</div><h1>${paragraph.title}</h1><p>${paragraph.text}</p>`

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
})
const tab = await browser.newPage({ viewport: { width: 768, height: 432 } })
for (const [place, paragraph] of paragraphs.entries()) {
  await tab.setContent(slide(paragraph))
  await tab.screenshot({ path: `${scratch}/${place}.png` })
}
await browser.close()

rmSync(folder, { recursive: true, force: true })
mkdirSync(folder)
tune(`${scratch}/tune.raw`, paragraphs.length * PARAGRAPH_SECONDS, 0.8)
ffmpeg(
  ...flags({ '-framerate': `1/${PARAGRAPH_SECONDS}`, '-i': `${scratch}/%d.png` }),
  ...tuneInput(`${scratch}/tune.raw`),
  ...flags({
    '-vf': `fps=${framesPerSecond}`,
    '-pix_fmt': 'yuv420p',
    '-c:v': 'libvpx-vp9',
    '-g': framesPerSecond * PARAGRAPH_SECONDS,
    '-crf': 42,
    '-b:v': 0,
    '-threads': 2,
    '-cpu-used': 5,
    '-c:a': 'libopus',
    '-b:a': '14k',
    '-ar': 48000,
  }),
  `${folder}/recording.webm`,
)
ffmpeg(
  ...flags({
    '-i': `${folder}/recording.webm`,
    '-t': streamSeconds,
    '-c': 'copy',
    '-hls_time': PARAGRAPH_SECONDS,
    '-hls_playlist_type': 'vod',
    '-hls_segment_type': 'fmp4',
    '-hls_segment_filename': `${folder}/%d.m4s`,
  }),
  `${folder}/index.m3u8`,
)
// The mock server writes a playlist of its own, which never ends.
rmSync(`${folder}/index.m3u8`)
rmSync(scratch, { recursive: true })
