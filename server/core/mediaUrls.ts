/**
 * The platform's storage only sends videos and audio to signed URLs, which expire after an hour. The mock server does
 * the same. It signs all URLs in its responses, so handlers return plain paths such as `/media/sleep.webm`.
 */

import { createHmac, randomBytes } from 'node:crypto'
import type { Database } from './database'
import { HOUR } from './time'

const URL_LIFETIME = HOUR
const secret = randomBytes(16)

/** Matches the path of a media file, and its query if there is one. */
const MEDIA_URL = /(\/media\/[\w./-]+\.\w+)(?:\?([\w=&-]*))?/g

/** Signs all URLs of media files in a text, such as a JSON response. */
export const signMediaUrls = (text: string, db: Database) =>
  text.replace(MEDIA_URL, (_, path: string, oldQuery?: string) => {
    const expiresAt = String(Math.floor((db.now() + URL_LIFETIME) / 1000))
    // Each response has different URLs for the same file, so the app can't use them to compare files.
    const nonce = randomBytes(4).toString('hex')
    const query = new URLSearchParams(oldQuery)
    query.set('expires', expiresAt)
    query.set('once', nonce)
    query.set('sign', createSignature(path, expiresAt, nonce))
    return `${path}?${query}`
  })

/** Returns false if the signature of a media URL is wrong, or if the URL has expired. */
export function isMediaUrlValid({ pathname, searchParams: query }: URL, db: Database): boolean {
  const expiresAt = query.get('expires')
  const hasExpired = Number(expiresAt) * 1000 <= db.now()
  return !hasExpired && query.get('sign') === createSignature(pathname, expiresAt, query.get('once'))
}

const createSignature = (path: string, expiresAt: string | null, nonce: string | null) =>
  createHmac('sha1', secret).update(`${path} ${expiresAt} ${nonce}`).digest('hex')
