import { config } from '@/config'
import { isRecord } from '@/utils/json'
import { textOf } from './values'

interface ZarvicResourceConfig {
  title?: string
  coverUrl?: string
  speaker?: string
  endAt?: string
  learningAddress?: string
  officialMeetingUrl?: string
  meeting?: { meetingNumber?: string; meetingPassword?: string }
}

const LONGEST_ADDRESS = 1000
const WEB_ADDRESS = /^https?:\/\/(\[[\da-f:.]+\]|[a-z\d]([a-z\d.-]*[a-z\d])?)(:\d+)?([/?#]\S*)?$/i
const SECURE_ADDRESS = /^https:\/\/((?:[a-z\d-]+\.)*[a-z\d-]+)(?::443)?(?:[/?#]\S*)?$/i

function addressOf(value: unknown, form: RegExp): RegExpExecArray | null {
  const address = textOf(value)
  return address.length <= LONGEST_ADDRESS ? form.exec(address) : null
}

/** The address where it lies on the meeting service's own domain, else the empty text. */
function safeTencentMeetingUrl(value: unknown): string {
  const [address = '', host = ''] = addressOf(value, SECURE_ADDRESS) ?? []
  return `.${host}`.toLowerCase().endsWith(`.${config.meetingDomain.toLowerCase()}`) ? address : ''
}

function filled<T extends object>(fields: T): Partial<T> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<T>
}

/** Editors type these by hand: only what has the right form stays, and a key is absent rather than empty. */
export function normalizeZarvicResourceConfig(raw: unknown): ZarvicResourceConfig {
  if (!isRecord(raw)) return {}
  const { meetingNumber, meetingPassword } = isRecord(raw.meeting) ? raw.meeting : ({} as Record<string, unknown>)
  const meeting = filled({ meetingNumber: textOf(meetingNumber), meetingPassword: textOf(meetingPassword) })
  return filled({
    title: textOf(raw.title),
    coverUrl: addressOf(raw.coverUrl, WEB_ADDRESS)?.[0],
    speaker: textOf(raw.speaker),
    endAt: textOf(raw.endAt),
    learningAddress: textOf(raw.learningAddress),
    officialMeetingUrl: safeTencentMeetingUrl(raw.officialMeetingUrl),
    meeting: Object.keys(meeting).length ? meeting : undefined,
  })
}
