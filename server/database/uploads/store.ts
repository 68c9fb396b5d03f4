import { randomBytes } from 'node:crypto'
import { defineTable, type Database } from '../../core/database'

/** Files are served on the app's own origin, so never as anything that a browser would run: no HTML, SVG or other XML. */
const HARMLESS = /^(image\/(png|jpeg|gif|webp|bmp|avif|heic|heif)|(audio|video)\/[\w.-]+)$/

function servedType(file: Blob) {
  const [type] = file.type.split(';')
  return HARMLESS.test(type) ? type : 'application/octet-stream'
}

interface Stored {
  owner: number
  type: string
  content: Buffer
}

export const store = defineTable(() => ({ secret: randomBytes(16), files: new Map<string, Stored>() }))
/** Puts a file into the store, for those that the platform's server takes itself too. Answers its path. */
export async function storeFile(db: Database, key: string, owner: number, file: Blob): Promise<string> {
  store(db).files.set(key, { owner, type: servedType(file), content: Buffer.from(await file.arrayBuffer()) })
  return `/upload/files/${key}`
}

/** What isn't a form counts as an empty one, and is refused like it. */
export const formOf = (request: Request) => request.formData().catch(() => new FormData())
