// Creates the recordings in `server/media` again, except for those of the class meeting. Run it after a text has
// changed: `npx tsx server/media/make/index.mjs`
//
// Needs ffmpeg, espeak-ng, Chromium and a Chinese font.
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { createSample, recordLesson } from './audio.mjs'
import { createCampaignAudio } from './campaigns.mjs'
import { createStream } from './createStream.mjs'
import { readDuration } from './ffmpeg.mjs'
import { films } from './films.mjs'
import { audioLessons } from './lessons.mjs'
import { renderFilm } from './renderFilm.mjs'

const mediaFolder = fileURLToPath(new URL('..', import.meta.url))
const temporaryFolder = mkdtempSync(join(tmpdir(), 'media-'))

mkdirSync(join(mediaFolder, 'samples'), { recursive: true })
for (const { file, pinyin } of audioLessons) {
  recordLesson(pinyin, join(mediaFolder, file), temporaryFolder)
  createSample(join(mediaFolder, file), join(mediaFolder, 'samples', file))
}
createCampaignAudio(mediaFolder, temporaryFolder)

// The films are rendered at the same time, so each has a temporary folder of its own.
await Promise.all(films.map((film) => renderFilm(film, join(mediaFolder, film.file), join(temporaryFolder, film.file))))
for (const { file, hasStream } of films) {
  if (hasStream) createStream(mediaFolder, file)
}
rmSync(temporaryFolder, { recursive: true })

// The mock server reads the lengths from this file.
const index = [...audioLessons, ...films].map(({ file }) => {
  const seconds = readDuration(join(mediaFolder, file))
  return { file, seconds: Math.round(seconds * 10) / 10 }
})
writeFileSync(join(mediaFolder, 'index.json'), `${JSON.stringify(index, null, 2)}\n`)
