/** The app signs its requests with a secret, so that the server can reject requests from other programs. */

import { createHash } from 'node:crypto'

export interface SignatureSettings {
  /** A secret text that app and server share. */
  salt: string
  /** The name of the hash function, such as `sha256`. */
  digest: string
}

/**
 * The app adds these fields to every request after it has signed the others. Of them, only the token is part of the
 * signature, where it always comes first.
 */
const UNSIGNED_FIELDS = new Set(['sign', 'token', 'postTime', 'sourceType'])

/**
 * Computes the signature of a request: a hash of the login token, the values of all other fields in the alphabetical
 * order of their names, and the salt.
 */
export function computeSignature(fields: Record<string, string>, { salt, digest }: SignatureSettings): string {
  const values = Object.keys(fields)
    .filter((name) => !UNSIGNED_FIELDS.has(name))
    .sort()
    .map((name) => fields[name])
  const content = (fields.token ?? '') + values.join('') + salt
  return createHash(digest).update(content, 'utf8').digest('hex')
}
