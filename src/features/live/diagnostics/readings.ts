/*
 * Reduces raw values from the phone and the player to the few forms a record may hold. The
 * functions keep no state between calls, so their order doesn't matter. Input that isn't
 * recognised becomes `undefined`, "other" or "unknown".
 */
import { recordOf } from '@/components/web/messages'
import { systemInfo } from '@/platform/system'

/** What goes into a record is cut down to known words and numbers: no address and no message leaves the phone. */

const DAY_SECONDS = 86_400
/**
 * NaN fails both comparisons and so gives `undefined`; 12.3456 gives 12346.
 */
export const msOf = (seconds: number | undefined) =>
  seconds !== undefined && seconds >= 0 && seconds <= DAY_SECONDS ? Math.round(seconds * 1000) : undefined

export interface Device {
  brand?: string
  androidMajor?: number
}
const BRANDS = /^(samsung|xiaomi|redmi|oppo|vivo|huawei|honor|oneplus|realme|google|motorola|iqoo)$/i

export async function readLiveReplayDevice(): Promise<Device> {
  try {
    const { brand = '', system } = await systemInfo()
    // Without a version match, `Number` gives NaN, which `||` turns into `undefined`.
    return {
      brand: BRANDS.test(brand) ? brand.toLowerCase() : 'other',
      androidMajor: Number(/^Android\s*(\d{1,2})/i.exec(system)?.[1]) || undefined,
    }
  } catch {
    return {}
  }
}

/**
 * The first pattern captures the second of two times, the end of the range, whose separator may be
 * percent-encoded.
 */
const EXPIRIES = [/[?&]q-sign-time=\d{10}(?:;|%3b)(\d{10})(?:&|$)/i, /[?&](?:x-oss-)?expires=(\d{10})(?:&|$)/i]

/** When a signed address runs out, in ms; only a time of this century is believed. */
export function expiryOf(address: string): number | undefined {
  // Without a match this is NaN, which fails the range check below.
  const ms = Number(EXPIRIES.map((pattern) => pattern.exec(address)?.[1]).find(Boolean)) * 1000
  return ms >= Date.UTC(2000, 0) && ms < Date.UTC(2100, 0) ? ms : undefined
}

/**
 * The first match wins, so order matters: "connection timed out" is a timeout, not a network
 * error.
 */
const REASONS: Array<[reason: string, words: RegExp]> = [
  ['missing_url', /empty playback url/i],
  ['timeout', /timeout|timed? out|超时/i],
  ['network', /network|connection|网络|连接/i],
  ['decoder', /decode|demux|codec|解码/i],
  ['authorization', /expired|forbidden|unauthorized|过期|拒绝访问/i],
]
const LONGEST_TEXT = 1024

const isCode = (value: unknown): value is number => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31
/**
 * Turns "-1004" into -1004; other values pass through for `isCode` to judge.
 */
const asNumber = (value: unknown) => (typeof value === 'string' && /^-?\d{1,10}$/.test(value) ? Number(value) : value)

/** Takes an error or a player's event. */
export function classifyLiveReplayError(error: unknown) {
  const outer = recordOf(error) ?? {}
  const detail = outer.detail ?? error
  const inner = recordOf(detail) ?? {}
  const text = [detail, inner.errMsg, inner.message, outer.errMsg, outer.message]
    .filter((one) => typeof one === 'string')
    .join(' ')
    .slice(0, LONGEST_TEXT)
  // The inner codes take precedence over the outer ones, and 0 counts as a code.
  return {
    reason: REASONS.find(([, words]) => words.test(text))?.[0] ?? 'unknown',
    code: [inner.errCode, inner.code, inner.what, outer.errCode, outer.code].map(asNumber).find(isCode),
    extra: isCode(inner.extra) ? inner.extra : undefined,
  }
}
