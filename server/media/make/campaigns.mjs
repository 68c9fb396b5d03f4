import { join } from 'node:path'
import { createMelody, getMelodyInput } from './audio.mjs'
import { ffmpeg } from './ffmpeg.mjs'

/** Stories must last more than a minute for some tasks of the campaigns. So each consists of two lessons. */
const STORIES = [
  { file: 'story-sleep.webm', lessons: ['sleep.webm', 'feelings.webm'] },
  { file: 'story-breakfast.webm', lessons: ['breakfast.webm', 'exercise.webm'] },
]

/** Creates the stories of the story contest, and the music of the annual report. */
export function createCampaignAudio(mediaFolder, temporaryFolder) {
  for (const { file, lessons } of STORIES) {
    const inputs = lessons.map((lesson) => ({ '-i': join(mediaFolder, lesson) }))
    const output = { '-filter_complex': 'concat=n=2:v=0:a=1', '-c:a': 'libopus', '-b:a': '20k' }
    ffmpeg(...inputs, output, join(mediaFolder, file))
  }
  const melodyFile = join(temporaryFolder, 'report.raw')
  createMelody(melodyFile, 33, 0.5)
  const output = { '-af': 'afade=t=out:st=32:d=1', '-b:a': '40k' }
  ffmpeg(getMelodyInput(melodyFile), output, join(mediaFolder, 'report-music.mp3'))
}
