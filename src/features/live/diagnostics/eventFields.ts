/**
 * Converts what the phone and the player report into the fields of a record. A record only contains numbers and known
 * words, because URLs and error messages could contain private data.
 */

import { toRecord } from '@/components/web/messages'
import { getSystemInfo } from '@/platform/system'

/** A day. A longer time can't be right. */
const MAX_SECONDS = 24 * 3600

/** Converts seconds to whole milliseconds. Returns `undefined` for a time that can't be right. */
export function toMs(seconds: number | undefined): number | undefined {
  const isValid = seconds !== undefined && seconds >= 0 && seconds <= MAX_SECONDS
  return isValid ? Math.round(seconds * 1000) : undefined
}

/** Returns how many milliseconds have passed since a timestamp, or `undefined` for something that hasn't happened. */
export const msSince = (timestamp: number | undefined) => (timestamp === undefined ? undefined : Date.now() - timestamp)

export interface Device {
  brand?: string
  androidMajor?: number
}
const KNOWN_BRAND = /^(samsung|xiaomi|redmi|oppo|vivo|huawei|honor|oneplus|realme|google|motorola|iqoo)$/i

/** Reads the phone's brand and the version of Android. Both are missing if the phone doesn't tell them. */
export async function readLiveReplayDevice(): Promise<Device> {
  try {
    const { brand = '', system } = await getSystemInfo()
    return {
      brand: KNOWN_BRAND.test(brand) ? brand.toLowerCase() : 'other',
      androidMajor: parseAndroidVersion(system),
    }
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

/** Each reason with the words that identify it in an error message. */
const ERROR_REASONS: Array<[reason: string, pattern: RegExp]> = [
  ['missing_url', /empty playback url/i],
  ['timeout', /timeout|timed? out|超时/i],
  ['network', /network|connection|网络|连接/i],
  ['decoder', /decode|demux|codec|解码/i],
  ['authorization', /expired|forbidden|unauthorized|过期|拒绝访问/i],
]
const MAX_TEXT_LENGTH = 1024

/**
 * Extracts the reason and the codes of an error or of a player's error event. Players use different names for the same
 * fields, and may put them into a `detail`: `{ errCode, errMsg }` and `{ detail: { code, message } }` both occur.
 */
export function classifyLiveReplayError(error: unknown) {
  const errorFields = toRecord(error) ?? {}
  const detail = errorFields.detail ?? error
  const detailFields = toRecord(detail) ?? {}
  const text = [detail, detailFields.errMsg, detailFields.message, errorFields.errMsg, errorFields.message]
    .filter((value) => typeof value === 'string')
    .join(' ')
    .slice(0, MAX_TEXT_LENGTH)
  const matchingReason = ERROR_REASONS.find(([, pattern]) => pattern.test(text))
  // Android's own player calls its error codes "what" and "extra".
  const { errCode, code, what, extra } = detailFields
  const possibleCodes = [errCode, code, what, errorFields.errCode, errorFields.code]
  return {
    reason: matchingReason?.[0] ?? 'unknown',
    code: possibleCodes.map(parseInteger).find(isInt32),
    extra: isInt32(extra) ? extra : undefined,
  }
}

/** Converts the text of an integer, and leaves all other values as they are. */
const parseInteger = (value: unknown) =>
  typeof value === 'string' && /^-?\d{1,10}$/.test(value) ? Number(value) : value

const isInt32 = (value: unknown): value is number => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31
