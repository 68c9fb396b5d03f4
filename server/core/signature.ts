import { createHash } from 'node:crypto'

const OWN = new Set(['sign', 'token', 'postTime', 'sourceType'])

/** The signature that a call has to carry: its token, its values in the order of their names, the salt. */
export function expectedSign(
  fields: Record<string, string>,
  { salt, digest }: { salt: string; digest: string },
): string {
  const values = Object.keys(fields)
    .filter((name) => !OWN.has(name))
    .sort()
    .map((name) => fields[name])
  return createHash(digest)
    .update((fields.token ?? '') + values.join('') + salt, 'utf8')
    .digest('hex')
}
