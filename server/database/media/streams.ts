import { readdirSync } from 'node:fs'
import { basename, join } from 'node:path'

const streamed = new Set(readdirSync(join(import.meta.dirname, '../../media/hls')))

/** The address of a recording's stream, such as that of `/media/rainbow-plate.webm`; empty where it has none. */
export function streamOf(recording: string | undefined, origin: string): string {
  const name = basename(recording ?? '', '.webm')
  return streamed.has(name) ? `${origin}/media/hls/${name}/index.m3u8` : ''
}
