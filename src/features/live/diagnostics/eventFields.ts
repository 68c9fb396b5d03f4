/**
 * Converts times, the phone's model and URLs to the fields of a record. A record only contains numbers and known words,
 * because URLs and other texts could contain private data.
 */

import { getSystemInfo } from '@/platform/system'

/** A day. A longer time can't be right. */
const MAX_SECONDS = 24 * 3600

/** Converts seconds to whole milliseconds. Returns `undefined` for a time that can't be right. */
export function toMs(seconds: number | undefined): number | undefined {
  const isValid = seconds !== undefined && seconds >= 0 && seconds <= MAX_SECONDS
  return isValid ? Math.round(seconds * 1000) : undefined
}

/** Returns how many milliseconds have passed since a timestamp, or `undefined` if there is no timestamp. */
export const msSince = (timestamp: number | undefined) => (timestamp === undefined ? undefined : Date.now() - timestamp)

export interface Device {
  brand?: string
  androidMajor?: number
}
const KNOWN_BRANDS = [
  'samsung',
  'xiaomi',
  'redmi',
  'oppo',
  'vivo',
  'huawei',
  'honor',
  'oneplus',
  'realme',
  'google',
  'motorola',
  'iqoo',
]

/**
 * Reads the phone's brand and the version of Android. Both are missing if the phone can't be asked. A brand that is
 * unknown or empty counts as `other`.
 */
export async function readLiveReplayDevice(): Promise<Device> {
  try {
    const { brand = '', system } = await getSystemInfo()
    const knownBrand = KNOWN_BRANDS.find((name) => name === brand.toLowerCase())
    return { brand: knownBrand ?? 'other', androidMajor: parseAndroidVersion(system) }
  } catch {
    return {}
  }
}

/** Returns the 13 of "Android 13.1", or `undefined` for any other system. */
function parseAndroidVersion(system: string): number | undefined {
  const version = /^Android\s*(\d{1,2})/i.exec(system)?.[1]
  return version ? Number(version) : undefined
}

/** These match the query parameter that says when a signed URL expires, in seconds since 1970. */
const EXPIRY_PARAMS = [
  // "q-sign-time=1700000000;1700003600" contains the start and the end. The semicolon may be encoded.
  /[?&]q-sign-time=\d{10}(?:;|%3b)(\d{10})(?:&|$)/i,
  // "Expires=1700003600" or "x-oss-expires=1700003600".
  /[?&](?:x-oss-)?expires=(\d{10})(?:&|$)/i,
]

/** Returns the timestamp in ms at which a signed URL expires. Times outside this century count as invalid. */
export function getExpiresAt(url: string): number | undefined {
  const seconds = EXPIRY_PARAMS.map((param) => param.exec(url)?.[1]).find(Boolean)
  if (!seconds) return undefined
  const expiresAt = Number(seconds) * 1000
  const isInThisCentury = expiresAt >= Date.UTC(2000, 0) && expiresAt < Date.UTC(2100, 0)
  return isInThisCentury ? expiresAt : undefined
}
