// Records the lessons and films again after a change: `npx tsx server/media/make/index.mjs`.
// Needs ffmpeg, espeak-ng, Chromium and a Chinese font.
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { makeCampaignSounds } from './campaigns.mjs'
import { shoot } from './film.mjs'
import { films } from './films.mjs'
import { lessons } from './lessons.mjs'
import { cutStream } from './stream.mjs'
import { cutSample, secondsOf, speak } from './sound.mjs'

const folder = fileURLToPath(new URL('..', import.meta.url))
const scratch = mkdtempSync(join(tmpdir(), 'media-'))
const seconds = (file) => Math.round(secondsOf(join(folder, file)) * 10) / 10

for (const { file, voice } of lessons) speak(voice, join(folder, file), join(scratch, file))
mkdirSync(join(folder, 'samples'), { recursive: true })
for (const { file } of lessons) cutSample(join(folder, file), join(folder, 'samples', file))
await Promise.all(films.map((film) => shoot(film, join(folder, film.file), join(scratch, film.file))))
makeCampaignSounds(folder, scratch)
rmSync(scratch, { recursive: true })
for (const name of readdirSync(join(folder, 'hls'))) cutStream(name)

writeFileSync(
  join(folder, 'index.json'),
  JSON.stringify(
    [
      ...lessons.map(({ file, title, text }) => ({
        file,
        kind: 'audio',
        title,
        seconds: seconds(file),
        width: 0,
        height: 0,
        text,
      })),
      ...films.map(({ file, title, width, height }) => ({
        file,
        kind: 'video',
        title,
        seconds: seconds(file),
        width,
        height,
      })),
    ],
    null,
    2,
  ) + '\n',
)
