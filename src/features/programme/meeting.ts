import type { ZarvicContent } from '@/apis/records/programme'
import { inChina, MINUTE, timeOf } from './chinaTime'
import { programmeTime } from './clock'
import { normalizeZarvicResourceConfig } from './resourceConfig'

export const isMeeting = (content: ZarvicContent) => content.type === 'LIVE_REMINDER'

const meetingDateTime = (text?: string) => inChina(timeOf(text))

/** `3月5日 19:30—21:00`; the end names its day only where that is another. */
export function meetingPeriodText(openAt?: string, endAt?: string): string {
  const start = meetingDateTime(openAt)
  const end = meetingDateTime(endAt)
  if (!start) return '时间待确定'
  const from = `${start.date} ${start.time}`
  if (!end) return from
  return end.day === start.day ? `${from}—${end.time}` : `${from}—${end.date} ${end.time}`
}

interface ZarvicLiveState {
  key: 'SCHEDULED' | 'UPCOMING' | 'LIVE' | 'ENDED'
  label: string
}

const minutesUntil = (start: number, now: number) => Math.ceil((start - now) / MINUTE)

function timeLeft(minutes: number): string {
  const days = Math.floor(minutes / 1440)
  const hours = Math.floor((minutes % 1440) / 60)
  const rest = minutes % 60
  if (days) return `${days}天${hours ? `${hours}小时` : ''}`
  return hours ? `${hours}小时${rest ? `${rest}分` : ''}` : `${rest}分钟`
}

export function resolveZarvicLiveState(content: ZarvicContent, now = programmeTime()): ZarvicLiveState {
  const start = timeOf(content.openAt)
  if (!Number.isFinite(start - now)) return { key: 'SCHEDULED', label: '时间待确定' }
  if (now < start) return { key: 'UPCOMING', label: `距开始 ${timeLeft(minutesUntil(start, now))}` }
  const end = timeOf(normalizeZarvicResourceConfig(content.resourceConfig).endAt)
  if (Number.isNaN(end)) return { key: 'SCHEDULED', label: '已到会议时间' }
  return now >= end ? { key: 'ENDED', label: '会议已结束' } : { key: 'LIVE', label: '会议进行中' }
}

/** The meeting's own page counts in hours, however far away it is. */
export function meetingCountdown(
  openAt?: string,
  now = programmeTime(),
): { value: string; unit: string; label: string } {
  const minutes = minutesUntil(timeOf(openAt), now)
  if (!Number.isFinite(minutes)) return { value: '--', unit: '', label: '会议时间待确定' }
  if (minutes <= 0) return { value: '', unit: '', label: '已到会议时间' }
  const label = '距离开始还有'
  const hours = Math.floor(minutes / 60)
  const rest = minutes % 60
  if (!rest) return { value: `${hours}`, unit: '小时', label }
  return { value: hours ? `${hours}小时${rest}` : `${rest}`, unit: '分钟', label }
}
