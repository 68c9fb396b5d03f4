// Creates all audio lessons and films, after their texts have changed: `npx tsx server/media/make/index.mjs`.
// Needs ffmpeg, espeak-ng, Chromium and a Chinese font.
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { createSample, recordLesson } from './audio.mjs'
import { createCampaignAudio } from './campaigns.mjs'
import { createStream } from './createStream.mjs'
import { readDuration } from './ffmpeg.mjs'
import { films } from './films.mjs'
import { lessons } from './lessons.mjs'
import { renderFilm } from './renderFilm.mjs'

const mediaFolder = fileURLToPath(new URL('..', import.meta.url))
const temporaryFolder = mkdtempSync(join(tmpdir(), 'media-'))

mkdirSync(join(mediaFolder, 'samples'), { recursive: true })
for (const { file, pinyin } of lessons) {
  recordLesson(pinyin, join(mediaFolder, file), join(temporaryFolder, file))
  createSample(join(mediaFolder, file), join(mediaFolder, 'samples', file))
}
await Promise.all(films.map((film) => renderFilm(film, join(mediaFolder, film.file), join(temporaryFolder, film.file))))
createCampaignAudio(mediaFolder, temporaryFolder)
rmSync(temporaryFolder, { recursive: true })
for (const name of readdirSync(join(mediaFolder, 'hls'))) createStream(name)

// The mock server reads the titles and lengths from this file.
const readSeconds = (file) => Math.round(readDuration(join(mediaFolder, file)) * 10) / 10
const index = [
  ...lessons.map(({ file, title, text }) => ({
    file,
    kind: 'audio',
    title,
    seconds: readSeconds(file),
    width: 0,
    height: 0,
    text,
  })),
  ...films.map(({ file, title, width, height }) => ({
    file,
    kind: 'video',
    title,
    seconds: readSeconds(file),
    width,
    height,
  })),
]
writeFileSync(join(mediaFolder, 'index.json'), `${JSON.stringify(index, null, 2)}\n`)
