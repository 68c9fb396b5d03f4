import { md5, sha1 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** The request layer sets these fields itself. The signature doesn't cover them. */
const UNSIGNED_FIELDS = new Set(['sign', 'token', 'postTime', 'sourceType'])

/** Returns the signature of a request. It covers the values of all other fields, sorted by the fields' names. */
export function generateSignature(fields: Record<string, string>, token: string, salt: string): string {
  const names = Object.keys(fields)
    .filter((name) => !UNSIGNED_FIELDS.has(name))
    .sort()
  const values = names.map((name) => fields[name])
  return digest(token + values.join('') + salt)
}

/** Converts a field's value to the string that is sent. The signature has to be computed from the same string. */
export function serializeField(value: unknown): string {
  if (Array.isArray(value)) return value.map(serializeField).join(',')
  if (typeof value === 'object' && value !== null) return JSON.stringify(value)
  return String(value)
}

export const digest = (text: string) => bytesToHex(hash(utf8ToBytes(text)))

/** The build replaces the setting with its value, and then removes the algorithms that aren't used. */
function hash(bytes: Uint8Array): Uint8Array {
  if (import.meta.env.VITE_SIGN_DIGEST === 'md5') return md5(bytes)
  if (import.meta.env.VITE_SIGN_DIGEST === 'sha1') return sha1(bytes)
  return sha256(bytes)
}
