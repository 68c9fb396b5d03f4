import { config } from '@/config'
import { isRecord } from '@/utils/json'
import { toTrimmedText } from './values'

/** The settings that editors type in for a lesson or a meeting. */
interface ZarvicResourceConfig {
  title?: string
  coverUrl?: string
  speaker?: string
  /** When a meeting ends. */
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

/** For example `https://meeting.example/dm/1` or `https://meeting.example:443`. The first group is the host. */
const HTTPS_URL = /^https:\/\/((?:[a-z\d-]+\.)*[a-z\d-]+)(?::443)?(?:[/?#]\S*)?$/i

/** Returns the valid settings. Leaves out those that are empty or have a wrong type or format. */
export function normalizeZarvicResourceConfig(raw: unknown): ZarvicResourceConfig {
  if (!isRecord(raw)) return {}
  const rawMeeting: Record<string, unknown> = isRecord(raw.meeting) ? raw.meeting : {}
  const meeting = removeEmptyFields({
    meetingNumber: toTrimmedText(rawMeeting.meetingNumber),
    meetingPassword: toTrimmedText(rawMeeting.meetingPassword),
  })
  return removeEmptyFields({
    title: toTrimmedText(raw.title),
    coverUrl: matchUrl(raw.coverUrl, WEB_URL)?.[0],
    speaker: toTrimmedText(raw.speaker),
    endAt: toTrimmedText(raw.endAt),
    learningAddress: toTrimmedText(raw.learningAddress),
    officialMeetingUrl: safeTencentMeetingUrl(raw.officialMeetingUrl),
    meeting: Object.keys(meeting).length ? meeting : undefined,
  })
}

/** Returns the URL if it leads to the domain of the meeting service, otherwise an empty string. */
function safeTencentMeetingUrl(value: unknown): string {
  const [url = '', host = ''] = matchUrl(value, HTTPS_URL) ?? []
  // The leading dots keep out other domains that only end in the same letters.
  const isMeetingHost = `.${host}`.toLowerCase().endsWith(`.${config.meetingDomain.toLowerCase()}`)
  return isMeetingHost ? url : ''
}

function matchUrl(value: unknown, pattern: RegExp): RegExpExecArray | null {
  const url = toTrimmedText(value)
  return url.length <= MAX_URL_LENGTH ? pattern.exec(url) : null
}

function removeEmptyFields<T extends object>(fields: T): Partial<T> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<T>
}
