import { join } from 'node:path'
import { ffmpeg, tune, tuneInput } from './sound.mjs'

/** Stories have to last over a minute to score, so each is two lessons in a row. */
const STORIES = [
  ['sleep', 'feelings'],
  ['breakfast', 'exercise'],
]

/** The contest's long stories, and the yearly report's music. */
export function makeCampaignSounds(folder, scratch) {
  for (const names of STORIES) {
    const inputs = names.flatMap((name) => ['-i', join(folder, `${name}.webm`)])
    const file = join(folder, `story-${names[0]}.webm`)
    ffmpeg(...inputs, '-filter_complex', 'concat=n=2:v=0:a=1', '-c:a', 'libopus', '-b:a', '20k', file)
  }
  const raw = join(scratch, 'report.raw')
  tune(raw, 33)
  ffmpeg(...tuneInput(raw), '-af', 'afade=t=out:st=32:d=1', '-b:a', '40k', join(folder, 'report-music.mp3'))
}
