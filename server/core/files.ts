import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { dirname, extname, join, normalize, sep } from 'node:path'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.webm': 'video/webm',
  '.mp4': 'video/mp4',
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.m4s': 'video/iso.segment',
  '.ogg': 'audio/ogg',
  '.opus': 'audio/ogg',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
}
const MEDIA = join(import.meta.dirname, '../media')
const mediaFile = (path: string) => inside(MEDIA, path.slice('/media'.length))

/** The file that a path names inside a folder; nothing outside it. */
function inside(folder: string, path: string): string | undefined {
  const file = normalize(join(folder, path))
  return file.startsWith(normalize(folder) + sep) && existsSync(file) && statSync(file).isFile() ? file : undefined
}

export function serveFile(folder: string, path: string, response: ServerResponse): boolean {
  const file = inside(folder, path === '/' ? '/index.html' : path)
  if (!file) return false
  response.writeHead(200, {
    'content-type': TYPES[extname(file)] ?? 'application/octet-stream',
    // These names change with their content, and only a fresh page knows the new ones.
    'cache-control': path.startsWith('/assets/') ? 'max-age=86400, immutable' : 'no-cache',
  })
  createReadStream(file).pipe(response)
  return true
}

/** A stream's list, which names its pieces by their whole paths. */
export function playlistAt(path: string): string | undefined {
  const file = mediaFile(path)
  return file && readFileSync(file, 'utf8').replace(/[\w-]+\.(?:m4s|mp4)/g, (piece) => `${dirname(path)}/${piece}`)
}

/** Recordings are read in pieces, so that players can jump. */
export function serveRecording(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  headers: Record<string, string>,
) {
  const file = mediaFile(path)
  if (!file) return response.writeHead(404, headers).end()
  const { size } = statSync(file)
  const asked = /bytes=(\d+)-(\d*)/.exec(request.headers.range ?? '')
  const start = Number(asked?.[1] ?? 0)
  const end = Math.min(Number(asked?.[2] || size - 1), size - 1)
  if (start > end) return response.writeHead(416, { ...headers, 'content-range': `bytes */${size}` }).end()
  response.writeHead(asked ? 206 : 200, {
    ...headers,
    'content-type': TYPES[extname(file)] ?? 'application/octet-stream',
    'accept-ranges': 'bytes',
    'content-length': end - start + 1,
    ...(asked ? { 'content-range': `bytes ${start}-${end}/${size}` } : {}),
  })
  createReadStream(file, { start, end }).pipe(response)
}
