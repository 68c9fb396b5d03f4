import { toRecord } from '@/components/web/messages'
import { getSystemInfo } from '@/platform/system'

/**
 * Converts what the phone and the player report into the fields of a record. A record only contains numbers and known
 * words. URLs and error messages could contain private data, so they never leave the phone.
 */

const MAX_SECONDS = 24 * 3600

/** Converts seconds to whole milliseconds. Returns `undefined` for a time that can't be right. */
export const toMs = (seconds: number | undefined) =>
  seconds !== undefined && seconds >= 0 && seconds <= MAX_SECONDS ? Math.round(seconds * 1000) : undefined

export interface Device {
  brand?: string
  androidMajor?: number
}
const KNOWN_BRAND = /^(samsung|xiaomi|redmi|oppo|vivo|huawei|honor|oneplus|realme|google|motorola|iqoo)$/i

export async function readLiveReplayDevice(): Promise<Device> {
  try {
    const { brand = '', system } = await getSystemInfo()
    return {
      brand: KNOWN_BRAND.test(brand) ? brand.toLowerCase() : 'other',
      androidMajor: Number(/^Android\s*(\d{1,2})/i.exec(system)?.[1]) || undefined,
    }
  } catch {
    return {}
  }
}

/** Match the query parameter that says when a signed URL expires, in seconds since 1970. */
const EXPIRY_PARAMS = [
  // Such as "q-sign-time=1700000000;1700003600", from start to end. The semicolon may be encoded.
  /[?&]q-sign-time=\d{10}(?:;|%3b)(\d{10})(?:&|$)/i,
  // Such as "Expires=1700003600" or "x-oss-expires=1700003600".
  /[?&](?:x-oss-)?expires=(\d{10})(?:&|$)/i,
]

/** Returns the timestamp in ms at which a signed URL expires. Times outside this century count as invalid. */
export function getExpiresAt(url: string): number | undefined {
  const seconds = EXPIRY_PARAMS.map((param) => param.exec(url)?.[1]).find(Boolean)
  const ms = Number(seconds) * 1000
  return ms >= Date.UTC(2000, 0) && ms < Date.UTC(2100, 0) ? ms : undefined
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
 * Extracts the reason and the codes of an error, or of a player's error event, which has a `detail`. Players use different
 * names for the same fields.
 */
export function classifyLiveReplayError(error: unknown) {
  const outer = toRecord(error) ?? {}
  const detail = outer.detail ?? error
  const inner = toRecord(detail) ?? {}
  const text = [detail, inner.errMsg, inner.message, outer.errMsg, outer.message]
    .filter((value) => typeof value === 'string')
    .join(' ')
    .slice(0, MAX_TEXT_LENGTH)
  const matchingReason = ERROR_REASONS.find(([, pattern]) => pattern.test(text))
  const possibleCodes = [inner.errCode, inner.code, inner.what, outer.errCode, outer.code]
  return {
    reason: matchingReason?.[0] ?? 'unknown',
    code: possibleCodes.map(parseInteger).find(isErrorCode),
    extra: isErrorCode(inner.extra) ? inner.extra : undefined,
  }
}

/** Converts the text of an integer, and leaves all other values as they are. */
const parseInteger = (value: unknown) =>
  typeof value === 'string' && /^-?\d{1,10}$/.test(value) ? Number(value) : value

/** Whether a value is a 32-bit integer. */
const isErrorCode = (value: unknown): value is number => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31
