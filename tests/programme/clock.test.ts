/** The app corrects the phone's time if the phone has another date than the server. */

import { describe, expect, test } from 'vitest'
import { getClockCorrection } from '@/features/programme/clock'
import { NOON, toIsoTime } from './contentFactory'

const HOUR_MS = 3_600_000

describe('the correction of the clock', () => {
  const overview = {
    currentLearningDayId: '8', // The server also sends ids as strings.
    learningDays: [{ id: 7 }, { id: 8, date: '2024-03-05' }],
  }

  test.each([
    { clockError: 'a day slow', phoneTime: toIsoTime('12:00', '03-04'), correctionHours: 24 },
    { clockError: 'a day fast', phoneTime: toIsoTime('12:00', '03-06'), correctionHours: -24 },
    { clockError: 'right', phoneTime: toIsoTime('00:00'), correctionHours: 0 },
    // Only whole days are corrected. A few minutes are no reason for that, even if they change the date.
    { clockError: 'five minutes slow at midnight', phoneTime: toIsoTime('23:55', '03-04'), correctionHours: 0 },
    { clockError: 'five minutes fast at midnight', phoneTime: toIsoTime('00:05', '03-06'), correctionHours: 0 },
  ])(
    "the correction is $correctionHours hours if the phone's clock is $clockError",
    ({ phoneTime, correctionHours }) => {
      expect(getClockCorrection(overview, Date.parse(phoneTime))).toBe(correctionHours * HOUR_MS)
    },
  )

  test('the correction is unknown if the overview has no current day', () => {
    expect(getClockCorrection({ ...overview, currentLearningDayId: null }, NOON)).toBeUndefined()
  })
})
