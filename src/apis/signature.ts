/** Signs requests. The platform's server rejects a request whose signature doesn't match its fields. */

import { md5, sha1 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { formatDateTime } from '@/utils/dates'

/** `signFields` sets these fields itself. The signature doesn't cover them, not even if the caller has passed them. */
const UNSIGNED_FIELDS = new Set(['sign', 'token', 'postTime', 'sourceType'])

/** Converts the fields to the strings that are sent, and adds the signature and the login. */
export function signFields(fields: Record<string, unknown>, token: string): URLSearchParams {
  const sentFields: Record<string, string> = {}
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined && value !== null) sentFields[name] = serializeField(value)
  }
  sentFields.sign = generateSignature(sentFields, token, config.salt)
  if (token) {
    sentFields.postTime = formatDateTime(Date.now())
    sentFields.token = token
  }
  sentFields.sourceType = isAndroid() ? 'A' : 'I'
  return new URLSearchParams(sentFields)
}

/** The signature covers the values of the fields, sorted by the fields' names. */
function generateSignature(fields: Record<string, string>, token: string, salt: string): string {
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
