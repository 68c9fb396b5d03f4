/** How the mock server reads the days that phones send. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { formatDay, parseDay } from '../../server/database/plans/days'

// Months count from 0, so 4 is May. Midnight on 7 May is 10:00 UTC that day in Hawaii (UTC-10),
// but 16:00 UTC on 6 May in China (UTC+8).
test.each([
  { place: 'Hawaii', localMidnight: Date.UTC(2024, 4, 7, 10) },
  { place: 'China', localMidnight: Date.UTC(2024, 4, 6, 16) },
  { place: 'Samoa', localMidnight: Date.UTC(2024, 4, 6, 11) },
])(
  'the server understands the local midnight of a phone in $place as the day that begins there',
  ({ localMidnight }) => {
    const day = parseDay(new Database(), String(localMidnight))
    expect(formatDay(day)).toBe('2024-05-07')
  },
)
