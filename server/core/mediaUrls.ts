import { createHmac, randomBytes } from 'node:crypto'
import type { Database } from './database'
import { HOUR } from './time'

/**
 * Videos and sounds can only be loaded by signed URLs, as from the platform's object storage: each response contains new ones,
 * which expire after an hour. The server signs the URLs in everything it sends, so handlers use plain paths such as
 * `/media/sleep.webm`.
 */

const VALID_MS = HOUR
const secret = randomBytes(16)
/** Matches the path of a media file and its query. */
const MEDIA_URL = /(\/media\/[\w./-]+\.\w+)(?:\?([\w=&-]*))?/g

/** Signs all URLs of media files in a text, such as a JSON response. */
export const signMediaUrls = (text: string, db: Database) =>
  text.replace(MEDIA_URL, (_, path: string, oldQuery?: string) => {
    const expires = String(Math.floor((db.now() + VALID_MS) / 1000))
    const once = randomBytes(4).toString('hex')
    const query = new URLSearchParams(oldQuery)
    query.set('expires', expires)
    query.set('once', once)
    query.set('sign', createSignature(path, expires, once))
    return `${path}?${query}`
  })

/** Checks the signature of a media URL, and whether it has expired. */
export function isMediaUrlValid({ pathname, searchParams: query }: URL, db: Database): boolean {
  const expires = query.get('expires')
  const hasExpired = Number(expires) * 1000 <= db.now()
  return !hasExpired && query.get('sign') === createSignature(pathname, expires, query.get('once'))
}

const createSignature = (path: string, expires: string | null, once: string | null) =>
  createHmac('sha1', secret).update(`${path} ${expires} ${once}`).digest('hex')
