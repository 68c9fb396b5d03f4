import type { ZarvicContent } from '@/apis/records/programme'

/** Creates content items for unit tests. They belong to March 5 in China. */

export const NOON = Date.parse('2024-03-05T12:00:00+08:00')

/** `getTime('06:00')` is six o'clock in China on that day, and `getTime('06:00', '03-06')` is a day later. */
export const getTime = (time: string, monthAndDay = '03-05') => `2024-${monthAndDay}T${time}:00+08:00`

/** Creates a lesson that has been open since the morning. */
export const createContent = (fields: Partial<ZarvicContent> = {}): ZarvicContent => ({
  id: 11,
  type: 'COURSE',
  resourceType: 'COURSE',
  resourceId: 21,
  legacyScheduleId: 31,
  openAt: getTime('06:00'),
  ...fields,
})

export const createMeeting = (openAt = getTime('19:30'), endAt = getTime('21:00')) =>
  createContent({ type: 'LIVE_REMINDER', resourceType: 'MEETING', openAt, resourceConfig: { endAt } })
