import type { ZarvicContent } from '@/apis/records/programme'
import { formatInChina, MINUTE_MS, parseIsoTime } from './chinaTime'
import { getProgrammeTime } from './clock'
import { normalizeZarvicResourceConfig } from './resourceConfig'

export const isMeeting = (content: ZarvicContent) => content.type === 'LIVE_REMINDER'

const meetingDateTime = (text?: string) => formatInChina(parseIsoTime(text))

/** `3月5日 19:30—21:00`. The end has a date of its own only if it is on another day. */
export function formatMeetingPeriod(openAt?: string, endAt?: string): string {
  const start = meetingDateTime(openAt)
  const end = meetingDateTime(endAt)
  if (!start) return '时间待确定'
  const startText = `${start.date} ${start.time}`
  if (!end) return startText
  return end.day === start.day ? `${startText}—${end.time}` : `${startText}—${end.date} ${end.time}`
}

interface ZarvicLiveState {
  key: 'SCHEDULED' | 'UPCOMING' | 'LIVE' | 'ENDED'
  label: string
}

export function resolveZarvicLiveState(content: ZarvicContent, now = getProgrammeTime()): ZarvicLiveState {
  const startsAt = parseIsoTime(content.openAt)
  if (!Number.isFinite(startsAt - now)) return { key: 'SCHEDULED', label: '时间待确定' }
  if (now < startsAt) return { key: 'UPCOMING', label: `距开始 ${formatMinutes(minutesUntil(startsAt, now))}` }
  const endsAt = parseIsoTime(normalizeZarvicResourceConfig(content.resourceConfig).endAt)
  if (Number.isNaN(endsAt)) return { key: 'SCHEDULED', label: '已到会议时间' }
  return now >= endsAt ? { key: 'ENDED', label: '会议已结束' } : { key: 'LIVE', label: '会议进行中' }
}

/**
 * The time until a meeting, for its own page. This is always in hours and minutes, even if the meeting is days away.
 */
export function meetingCountdown(
  openAt?: string,
  now = getProgrammeTime(),
): { value: string; unit: string; label: string } {
  const totalMinutes = minutesUntil(parseIsoTime(openAt), now)
  if (!Number.isFinite(totalMinutes)) return { value: '--', unit: '', label: '会议时间待确定' }
  if (totalMinutes <= 0) return { value: '', unit: '', label: '已到会议时间' }
  const label = '距离开始还有'
  const hours = Math.floor(totalMinutes / 60)
  const minutes = totalMinutes % 60
  if (!minutes) return { value: `${hours}`, unit: '小时', label }
  return { value: hours ? `${hours}小时${minutes}` : `${minutes}`, unit: '分钟', label }
}

const minutesUntil = (startsAt: number, now: number) => Math.ceil((startsAt - now) / MINUTE_MS)

/** The two largest units only: `2天3小时`, `3小时20分` or `20分钟`. */
function formatMinutes(totalMinutes: number): string {
  const days = Math.floor(totalMinutes / 1440)
  const hours = Math.floor((totalMinutes % 1440) / 60)
  const minutes = totalMinutes % 60
  if (days) return `${days}天${hours ? `${hours}小时` : ''}`
  if (hours) return `${hours}小时${minutes ? `${minutes}分` : ''}`
  return `${minutes}分钟`
}
