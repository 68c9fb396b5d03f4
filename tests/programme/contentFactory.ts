/**
 * Creates content items, such as lessons and meetings, for unit tests. Unless a test says otherwise, they belong to
 * March 5, 2024 in China, and the time is noon on that day.
 *
 * The server has names of its own, which these tests use in fields: it calls a lesson a `course`, a period of the class
 * programme an `activity`, and a learning day a `schedule`.
 */

import type { ZarvicContent } from '@/apis/records/programme'

/**
 * Returns a time in China in the server's format. `toIsoTime('06:00')` is six o'clock on March 5, and
 * `toIsoTime('06:00', '03-06')` is a day later.
 */
export const toIsoTime = (time: string, monthAndDay = '03-05') => `2024-${monthAndDay}T${time}:00+08:00`

/** In ms, like `Date.now()`. */
export const NOON = Date.parse(toIsoTime('12:00'))

/** The beginning of the next day, in the server's format. */
export const TOMORROW = toIsoTime('00:00', '03-06')

/** Creates a lesson that has been open since the morning. */
export const createContent = (fields: Partial<ZarvicContent> = {}): ZarvicContent => ({
  id: 11,
  type: 'COURSE',
  resourceType: 'COURSE',
  resourceId: 21,
  legacyScheduleId: 31,
  openAt: toIsoTime('06:00'),
  ...fields,
})

interface MeetingFields extends Partial<ZarvicContent> {
  startsAt?: string
  endsAt?: string
}

export const createMeeting = ({
  startsAt = toIsoTime('19:30'),
  endsAt = toIsoTime('21:00'),
  ...fields
}: MeetingFields = {}): ZarvicContent =>
  createContent({
    type: 'LIVE_REMINDER',
    resourceType: 'MEETING',
    openAt: startsAt,
    resourceConfig: { endAt: endsAt },
    ...fields,
  })
