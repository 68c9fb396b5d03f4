import { createHash } from 'node:crypto'

/** These fields are added by the app's request layer, and aren't signed like the others. */
const UNSIGNED_FIELDS = new Set(['sign', 'token', 'postTime', 'sourceType'])

/** Computes the signature that a request needs: a hash of its token, its values in the order of their names, and the salt. */
export function computeSignature(
  fields: Record<string, string>,
  { salt, digest }: { salt: string; digest: string },
): string {
  const values = Object.keys(fields)
    .filter((name) => !UNSIGNED_FIELDS.has(name))
    .sort()
    .map((name) => fields[name])
  const text = (fields.token ?? '') + values.join('') + salt
  return createHash(digest).update(text, 'utf8').digest('hex')
}
