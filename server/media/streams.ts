import { readdirSync } from 'node:fs'
import { basename } from 'node:path'

const streamed = new Set(readdirSync(new URL('hls', import.meta.url)))

/** The address of a recording's stream, such as that of `/media/rainbow-plate.webm`; empty where it has none. */
export function streamOf(recording: string | undefined, origin: string): string {
  const name = basename(recording ?? '', '.webm')
  return streamed.has(name) ? `${origin}/media/hls/${name}/index.m3u8` : ''
}
