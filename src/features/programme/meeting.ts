/**
 * When a meeting takes place, and how long it is until then. The app only announces meetings. They are held in the app
 * Tencent Meeting (腾讯会议).
 */

import type { ZarvicContent } from '@/apis/records/programme'
import { formatInChina, MINUTE_MS, parseIsoTime } from './chinaTime'
import { getProgrammeTime } from './clock'
import { parseContentSettings } from './resourceConfig'

const MINUTES_PER_HOUR = 60
const MINUTES_PER_DAY = 24 * MINUTES_PER_HOUR

/** The server calls a meeting a live reminder. */
export const isMeeting = (content: ZarvicContent) => content.type === 'LIVE_REMINDER'

/** `3月5日 19:30—21:00`. If the meeting ends on another day, the end also has a date. */
export function formatMeetingTimes(openAt?: string, endAt?: string): string {
  const start = formatInChina(parseIsoTime(openAt))
  const end = formatInChina(parseIsoTime(endAt))
  if (!start) return '时间待确定'
  const startText = `${start.monthAndDay} ${start.time}`
  if (!end) return startText
  const endsOnSameDay = end.isoDate === start.isoDate
  return endsOnSameDay ? `${startText}—${end.time}` : `${startText}—${end.monthAndDay} ${end.time}`
}

interface ZarvicLiveState {
  /** `SCHEDULED` means that the app can't tell whether the meeting is running, because its start or end is missing. */
  key: 'SCHEDULED' | 'UPCOMING' | 'LIVE' | 'ENDED'
  label: string
}

/** Returns the state of a meeting, and a text that describes it. */
export function getMeetingState(content: ZarvicContent, now = getProgrammeTime()): ZarvicLiveState {
  const startsAt = parseIsoTime(content.openAt)
  if (Number.isNaN(startsAt)) return { key: 'SCHEDULED', label: '时间待确定' }
  if (now < startsAt) return { key: 'UPCOMING', label: `距开始 ${formatDuration(countMinutesUntil(startsAt, now))}` }

  // The start is a field of its own, but the end is one of the settings that editors type in.
  const endsAt = parseIsoTime(parseContentSettings(content.resourceConfig).endAt)
  if (Number.isNaN(endsAt)) return { key: 'SCHEDULED', label: '已到会议时间' }
  return now >= endsAt ? { key: 'ENDED', label: '会议已结束' } : { key: 'LIVE', label: '会议进行中' }
}

/** `2天3小时`, `3小时20分` or `20分钟`. Leaves out the minutes if the duration is a day or longer. */
function formatDuration(totalMinutes: number): string {
  const days = Math.floor(totalMinutes / MINUTES_PER_DAY)
  const hours = Math.floor((totalMinutes % MINUTES_PER_DAY) / MINUTES_PER_HOUR)
  const minutes = totalMinutes % MINUTES_PER_HOUR
  if (days) return hours ? `${days}天${hours}小时` : `${days}天`
  if (hours) return minutes ? `${hours}小时${minutes}分` : `${hours}小时`
  return `${minutes}分钟`
}

/** The page shows `value` in large type, followed by `unit` in small type: `2小时5` and `分钟`. */
interface MeetingCountdown {
  value: string
  unit: string
  label: string
}

/**
 * Returns the time until a meeting for the meeting's own page. Unlike `formatDuration`, it never contains days: the
 * page says `26小时` rather than `1天2小时`.
 */
export function getCountdown(openAt?: string, now = getProgrammeTime()): MeetingCountdown {
  const totalMinutes = countMinutesUntil(parseIsoTime(openAt), now)
  if (Number.isNaN(totalMinutes)) return { value: '--', unit: '', label: '会议时间待确定' }
  if (totalMinutes <= 0) return { value: '', unit: '', label: '已到会议时间' }

  const label = '距离开始还有'
  const hours = Math.floor(totalMinutes / MINUTES_PER_HOUR)
  const minutes = totalMinutes % MINUTES_PER_HOUR
  if (!minutes) return { value: `${hours}`, unit: '小时', label }
  return { value: hours ? `${hours}小时${minutes}` : `${minutes}`, unit: '分钟', label }
}

const countMinutesUntil = (startsAt: number, now: number) => Math.ceil((startsAt - now) / MINUTE_MS)

// The platform's names for these functions.
export { getMeetingState as resolveZarvicLiveState, getCountdown as meetingCountdown }
