/**
 * The settings that editors type in for a lesson or a meeting. The server calls them the configuration of the resource.
 * Since nobody checks them on entry, the app does.
 */

import { config } from '@/config'
import { isRecord } from '@/utils/json'
import { toTrimmedText } from './values'

interface ZarvicResourceConfig {
  title?: string
  coverUrl?: string
  speaker?: string
  /** When a meeting ends. This may be any text. */
  endAt?: string
  /** Where a meeting takes place, in words. */
  learningAddress?: string
  officialMeetingUrl?: string
  meeting?: { meetingNumber?: string; meetingPassword?: string }
}

const MAX_URL_LENGTH = 1000

/**
 * For example `https://cdn.example:8080/a.png?size=2` or `http://[::1]/a.png`. URLs with a user name don't match,
 * because the user name can hide where the URL leads, as in `https://bank.example@evil.example`.
 */
const WEB_URL = /^https?:\/\/(\[[\da-f:.]+\]|[a-z\d]([a-z\d.-]*[a-z\d])?)(:\d+)?([/?#]\S*)?$/i

/**
 * For example `https://meeting.example/dm/1` or `https://meeting.example:443`. URLs with a user name or another port
 * don't match.
 */
const HTTPS_URL = /^https:\/\/(?<host>(?:[a-z\d-]+\.)*[a-z\d-]+)(?::443)?(?:[/?#]\S*)?$/i

/** Returns the settings that aren't empty. Leaves out unsafe URLs, and values that aren't strings. */
export function parseContentSettings(raw: unknown): ZarvicResourceConfig {
  if (!isRecord(raw)) return {}
  const rawMeeting: Record<string, unknown> = isRecord(raw.meeting) ? raw.meeting : {}
  const meeting = removeEmptyFields({
    meetingNumber: toTrimmedText(rawMeeting.meetingNumber),
    meetingPassword: toTrimmedText(rawMeeting.meetingPassword),
  })
  return removeEmptyFields({
    title: toTrimmedText(raw.title),
    coverUrl: toValidUrl(raw.coverUrl, WEB_URL),
    speaker: toTrimmedText(raw.speaker),
    endAt: toTrimmedText(raw.endAt),
    learningAddress: toTrimmedText(raw.learningAddress),
    officialMeetingUrl: safeTencentMeetingUrl(raw.officialMeetingUrl),
    meeting: Object.keys(meeting).length ? meeting : undefined,
  })
}

/** Returns the URL if it leads to the domain of Tencent Meeting or to a subdomain, otherwise an empty string. */
function safeTencentMeetingUrl(value: unknown): string {
  const url = toValidUrl(value, HTTPS_URL)
  const host = HTTPS_URL.exec(url)?.groups?.host ?? ''
  // The leading dots keep out domains that only end in the same letters, such as `evilmeeting.example`.
  const isMeetingHost = `.${host}`.toLowerCase().endsWith(`.${config.meetingDomain.toLowerCase()}`)
  return isMeetingHost ? url : ''
}

/** Returns the trimmed URL, or an empty string if it is too long or doesn't match the pattern. */
function toValidUrl(value: unknown, pattern: RegExp): string {
  const url = toTrimmedText(value)
  return url.length <= MAX_URL_LENGTH && pattern.test(url) ? url : ''
}

function removeEmptyFields<T extends object>(fields: T): Partial<T> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<T>
}

// The platform's name for this function.
export { parseContentSettings as normalizeZarvicResourceConfig }
