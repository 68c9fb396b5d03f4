/** The files that users have uploaded to the mock server. */

import { randomBytes } from 'node:crypto'
import { defineTable, type Database } from '../../core/database'

interface StoredFile {
  ownerId: number
  type: string
  content: Buffer
}

export const getFileStore = defineTable(() => ({
  /** The key with which the platform's server signs upload policies. */
  secret: randomBytes(16),
  /** The files by key, which is a path without a slash at its start. */
  files: new Map<string, StoredFile>(),
}))

/** Stores a file. Returns its path on this server. */
export async function storeFile(db: Database, key: string, ownerId: number, file: Blob): Promise<string> {
  const content = Buffer.from(await file.arrayBuffer())
  getFileStore(db).files.set(key, { ownerId, type: getSafeType(file), content })
  return `/upload/files/${key}`
}

/** Reads the form in a request. An invalid one counts as an empty form, which the endpoints reject. */
export const readForm = (request: Request) => request.formData().catch(() => new FormData())

const SAFE_TYPES = /^(image\/(png|jpeg|gif|webp|bmp|avif|heic|heif)|(audio|video)\/[\w.-]+)$/

/**
 * Returns the content type with which the mock server sends a file. Since this happens from the app's own origin, it is
 * never a type whose scripts a browser would run, such as HTML or SVG.
 */
function getSafeType(file: Blob): string {
  const [type] = file.type.split(';')
  return SAFE_TYPES.test(type) ? type : 'application/octet-stream'
}
