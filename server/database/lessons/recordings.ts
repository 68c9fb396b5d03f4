import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Recording } from './lesson'

const MEDIA_INDEX = join(import.meta.dirname, '../../media/index.json')
const mediaFiles: Array<{ file: string; seconds: number }> = JSON.parse(readFileSync(MEDIA_INDEX, 'utf8'))

/** Returns a recording in `server/media`. `name` is the name of the file without `.webm`. */
export function getRecording(name: string): Recording {
  const mediaFile = mediaFiles.find(({ file }) => file === `${name}.webm`)
  if (!mediaFile) throw new Error(`There is no recording ${name}.webm.`)
  return { path: `/media/${mediaFile.file}`, seconds: Math.round(mediaFile.seconds) }
}
