import { config } from '@/config'
import { isRecord } from '@/utils/json'
import { toTrimmedText } from './values'

interface ZarvicResourceConfig {
  title?: string
  coverUrl?: string
  speaker?: string
  endAt?: string
  learningAddress?: string
  officialMeetingUrl?: string
  meeting?: { meetingNumber?: string; meetingPassword?: string }
}

const MAX_URL_LENGTH = 1000
/** Without a user name before the host, which would hide where the address leads. */
const WEB_URL = /^https?:\/\/(\[[\da-f:.]+\]|[a-z\d]([a-z\d.-]*[a-z\d])?)(:\d+)?([/?#]\S*)?$/i
/** The first group is the host. */
const HTTPS_URL = /^https:\/\/((?:[a-z\d-]+\.)*[a-z\d-]+)(?::443)?(?:[/?#]\S*)?$/i

/**
 * Reads a content's settings. Editors type them by hand, so values of the wrong form are left out, and so are empty
 * ones.
 */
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

/** Returns the address if it belongs to the domain of the meeting service, otherwise an empty text. */
function safeTencentMeetingUrl(value: unknown): string {
  const [url = '', host = ''] = matchUrl(value, HTTPS_URL) ?? []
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
