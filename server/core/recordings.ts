import { createHmac, randomBytes } from 'node:crypto'
import { HOUR } from './time'
import type { World } from './world'

/**
 * Films and sounds lie in an object store that opens them by signed addresses alone: another one in each answer, of no use
 * after an hour. All that the stand-in says passes through here, so that no subject has to think of it.
 */

const VALID = HOUR
const secret = randomBytes(16)
const ADDRESS = /(\/media\/[\w./-]+\.\w+)(?:\?([\w=&-]*))?/g

const signatureOf = (path: string, expires: string | null, once: string | null) =>
  createHmac('sha1', secret).update(`${path} ${expires} ${once}`).digest('hex')

/** A text with every recording in it under an address for now. */
export const signRecordings = (text: string, world: World) =>
  text.replace(ADDRESS, (_, path: string, asked?: string) => {
    const expires = String(Math.floor((world.now() + VALID) / 1000))
    const once = randomBytes(4).toString('hex')
    const query = new URLSearchParams(asked)
    for (const [name, value] of Object.entries({ expires, once, sign: signatureOf(path, expires, once) }))
      query.set(name, value)
    return `${path}?${query}`
  })

export function isSigned({ pathname, searchParams: query }: URL, world: World): boolean {
  const expires = query.get('expires')
  return query.get('sign') === signatureOf(pathname, expires, query.get('once')) && Number(expires) * 1000 > world.now()
}
