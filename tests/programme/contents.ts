/*
 * Builds lessons and meetings for tests around one fixed day in China. The times carry their
 * offset, so results depend neither on the real date nor on the machine's time zone.
 */
import type { ZarvicContent } from '@/apis/records/programme'

/** Noon in China on the day of `content`. */
export const NOON = Date.parse('2024-03-05T12:00:00+08:00')
export const at = (time: string, day = '03-05') => `2024-${day}T${time}:00+08:00`

export const content = (more: Partial<ZarvicContent> = {}): ZarvicContent => ({
  id: 11,
  type: 'COURSE',
  resourceType: 'COURSE',
  resourceId: 21,
  legacyScheduleId: 31,
  openAt: at('06:00'),
  ...more,
})
/**
 * The start is stored in `openAt`, but the end in `resourceConfig`.
 */
export const meeting = (start = at('19:30'), endAt = at('21:00')) =>
  content({ type: 'LIVE_REMINDER', resourceType: 'MEETING', openAt: start, resourceConfig: { endAt } })
