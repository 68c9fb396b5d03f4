/**
 * Creates content items, such as lessons and meetings, for unit tests. Unless a test says otherwise, they belong to
 * March 5, 2024 in China, and the time is noon on that day.
 *
 * The server has names of its own, which these tests use in fields: it calls a lesson a `course`, a period of the class
 * programme an `activity`, and a learning day a `schedule`.
 */

import type { ZarvicContent } from '@/apis/records/programme'

/** `getTime('06:00')` is six o'clock in China on March 5, and `getTime('06:00', '03-06')` is a day later. */
export const getTime = (time: string, monthAndDay = '03-05') => `2024-${monthAndDay}T${time}:00+08:00`

export const NOON = Date.parse(getTime('12:00'))
export const TOMORROW = getTime('00:00', '03-06')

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

interface MeetingFields extends Partial<ZarvicContent> {
  startsAt?: string
  endsAt?: string
}

export const createMeeting = ({
  startsAt = getTime('19:30'),
  endsAt = getTime('21:00'),
  ...fields
}: MeetingFields = {}): ZarvicContent =>
  createContent({
    type: 'LIVE_REMINDER',
    resourceType: 'MEETING',
    openAt: startsAt,
    resourceConfig: { endAt: endsAt },
    ...fields,
  })
