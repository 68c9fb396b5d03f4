import { md5, sha1 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

// A build-time setting, so that only the chosen digest is shipped.
const hash =
  import.meta.env.VITE_SIGN_DIGEST === 'md5' ? md5 : import.meta.env.VITE_SIGN_DIGEST === 'sha1' ? sha1 : sha256
export const digest = (text: string) => bytesToHex(hash(utf8ToBytes(text)))

/** The one text form of a field: what is signed is what is sent. */
export const textOf = (value: unknown): string =>
  Array.isArray(value)
    ? value.map(textOf).join(',')
    : typeof value === 'object' && value !== null
      ? JSON.stringify(value)
      : String(value)

/** Fields that the request layer writes itself; they aren't signed. */
const OWN = new Set(['sign', 'token', 'postTime', 'sourceType'])

/** Signs the values in the order of their names, by plain code units. */
export function generateSignature(fields: Record<string, string>, token: string, salt: string): string {
  const names = Object.keys(fields)
    .filter((name) => !OWN.has(name))
    .sort()
  return digest(token + names.map((name) => fields[name]).join('') + salt)
}
