/** Sends files from disk: the built app, videos and audio. */

import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { dirname, extname, join, normalize, sep } from 'node:path'

const CONTENT_TYPES: Record<string, string> = {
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
const MEDIA_FOLDER = join(import.meta.dirname, '../media')

/** Sends a file of the built app. Returns false if there is no such file. */
export function serveAppFile(appFolder: string, path: string, response: ServerResponse): boolean {
  const file = findFile(appFolder, path === '/' ? '/index.html' : path)
  if (!file) return false
  response.writeHead(200, {
    'content-type': getContentType(file),
    // The names of assets change with their content. All other files have to be up to date.
    'cache-control': path.startsWith('/assets/') ? 'max-age=86400, immutable' : 'no-cache',
  })
  createReadStream(file).pipe(response)
  return true
}

/**
 * Reads the playlist of a video stream, or returns `undefined` if there is none. Replaces the names of the segments
 * with their paths, so that the server can sign them as it signs all paths of media files in its responses.
 */
export function readPlaylist(path: string): string | undefined {
  const file = findMediaFile(path)
  if (!file) return undefined
  return readFileSync(file, 'utf8').replace(/[\w-]+\.(?:m4s|mp4)/g, (segment) => `${dirname(path)}/${segment}`)
}

/** Sends a media file, or the range of it that a player asks for. `path` starts with `/media`. */
export function serveMedia(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
  extraHeaders: Record<string, string>,
) {
  const file = findMediaFile(path)
  if (!file) return response.writeHead(404, extraHeaders).end()

  const { size } = statSync(file)
  const range = /bytes=(\d+)-(\d*)/.exec(request.headers.range ?? '')
  const lastByte = size - 1
  const start = range ? Number(range[1]) : 0
  // Players may leave out the end of the range: `bytes=500-`.
  const end = range?.[2] ? Math.min(Number(range[2]), lastByte) : lastByte
  if (start > end) return response.writeHead(416, { ...extraHeaders, 'content-range': `bytes */${size}` }).end()

  response.writeHead(range ? 206 : 200, {
    ...extraHeaders,
    'content-type': getContentType(file),
    'accept-ranges': 'bytes',
    'content-length': end - start + 1,
    ...(range ? { 'content-range': `bytes ${start}-${end}/${size}` } : {}),
  })
  createReadStream(file, { start, end }).pipe(response)
}

const findMediaFile = (path: string) => findFile(MEDIA_FOLDER, path.slice('/media'.length))

/** Returns the file's path on disk, or `undefined` if there is no such file or if the path leads out of the folder. */
function findFile(folder: string, path: string): string | undefined {
  const file = normalize(join(folder, path))
  const isInFolder = file.startsWith(normalize(folder) + sep)
  return isInFolder && existsSync(file) && statSync(file).isFile() ? file : undefined
}

const getContentType = (file: string) => CONTENT_TYPES[extname(file)] ?? 'application/octet-stream'
