/** Files on disk: the built app, and videos and audio with their playlists. */

import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { dirname, extname, join, resolve, sep } from 'node:path'
import type { Database } from './database'
import { CORS_HEADERS, sendResponse } from './http'
import { isMediaUrlValid } from './mediaUrls'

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
export function serveAppFile(appFolder: string, urlPath: string, response: ServerResponse): boolean {
  const filePath = findFile(appFolder, urlPath === '/' ? '/index.html' : urlPath)
  if (!filePath) return false
  response.writeHead(200, {
    'content-type': getContentType(filePath),
    // The names of assets change with their content. All other files have to be up to date.
    'cache-control': urlPath.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
  })
  createReadStream(filePath).pipe(response)
  return true
}

/** Sends a video, an audio file or a playlist, if the URL has a valid signature. */
export function serveMedia(url: URL, request: IncomingMessage, response: ServerResponse, db: Database) {
  if (!isMediaUrlValid(url, db)) {
    const body = '<Error><Code>AccessDenied</Code></Error>'
    sendResponse(response, { status: 403, type: 'application/xml', body }, db)
    return
  }
  const urlPath = decodeURI(url.pathname)
  const filePath = findFile(MEDIA_FOLDER, urlPath.slice('/media'.length))
  if (!filePath) {
    response.writeHead(404, CORS_HEADERS).end()
    return
  }
  if (urlPath.endsWith('.m3u8')) {
    const body = readPlaylist(filePath, dirname(urlPath))
    sendResponse(response, { status: 200, type: getContentType(filePath), body }, db)
    return
  }
  sendRange(filePath, request, response)
}

/**
 * Reads the playlist of a video stream, and adds the folder (`/media/…`) to the names of its segments, because the
 * server only signs complete paths.
 */
const readPlaylist = (filePath: string, urlFolder: string) =>
  readFileSync(filePath, 'utf8').replace(/[\w-]+\.(?:m4s|mp4)/g, (segment) => `${urlFolder}/${segment}`)

/** Sends the range of a file that the player asks for, or else the whole file. */
function sendRange(filePath: string, request: IncomingMessage, response: ServerResponse) {
  const { size } = statSync(filePath)
  const range = /bytes=(\d+)-(\d*)/.exec(request.headers.range ?? '')
  const lastByte = size - 1
  const start = range ? Number(range[1]) : 0
  // Players may leave out the end of the range: `bytes=500-`.
  const end = range?.[2] ? Math.min(Number(range[2]), lastByte) : lastByte
  if (start > end) {
    response.writeHead(416, { ...CORS_HEADERS, 'content-range': `bytes */${size}` }).end()
    return
  }
  response.writeHead(range ? 206 : 200, {
    ...CORS_HEADERS,
    'content-type': getContentType(filePath),
    'accept-ranges': 'bytes',
    'content-length': end - start + 1,
    ...(range ? { 'content-range': `bytes ${start}-${end}/${size}` } : {}),
  })
  createReadStream(filePath, { start, end }).pipe(response)
}

/** Returns the file's path on disk, or `undefined` if there is no such file or if the path leads out of the folder. */
function findFile(folder: string, urlPath: string): string | undefined {
  const filePath = resolve(join(folder, urlPath))
  const isInFolder = filePath.startsWith(resolve(folder) + sep)
  return isInFolder && existsSync(filePath) && statSync(filePath).isFile() ? filePath : undefined
}

const getContentType = (filePath: string) => CONTENT_TYPES[extname(filePath)] ?? 'application/octet-stream'
