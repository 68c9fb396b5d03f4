/** Editors type in the settings of lessons and meetings by hand, so the app has to check them. */

import { expect, test } from 'vitest'
import { parseContentSettings } from '@/features/programme/resourceConfig'

test.each([
  { coverUrl: 'HTTP://cdn.example:8080/a.png?x' },
  { officialMeetingUrl: 'https://a.meeting.tencent.com:443/dm/1' },
])('the valid setting %j is kept, and an unknown one is removed', (config) => {
  // `toEqual` proves two things at once: the value comes back unchanged, with its upper-case
  // scheme, its port and its query, and `unknownSetting` is gone.
  expect(parseContentSettings({ ...config, unknownSetting: 'x' })).toEqual(config)
})

const MAX_URL_LENGTH = 1000
/**
 * `padEnd` counts the whole string, so the 12 characters of the start get 989 more and the URL has
 * 1001, just one over the limit.
 */
const TOO_LONG_URL = 'https://a.b/'.padEnd(MAX_URL_LENGTH + 1, 'x')

test.each([
  { reason: 'a script', config: { coverUrl: 'javascript://a/%0Aalert(1)' } },
  { reason: 'a URL with a user name', config: { coverUrl: 'https://me@cdn.example/a.png' } },
  { reason: 'a URL that is too long', config: { coverUrl: TOO_LONG_URL } },
  {
    reason: 'a domain that only ends in the same letters',
    config: { officialMeetingUrl: 'https://xmeeting.tencent.com/' },
  },
  {
    reason: 'a domain that only starts with the right one',
    config: { officialMeetingUrl: 'https://meeting.tencent.com.evil.example/' },
  },
  { reason: 'another port', config: { officialMeetingUrl: 'https://meeting.tencent.com:8443/' } },
  { reason: 'a number instead of a string', config: { meeting: { meetingNumber: 123 } } },
])('a setting with $reason is removed', ({ config }) => {
  // The result has to be empty even for the nested number: an empty `meeting` object left behind
  // would fail here.
  expect(parseContentSettings(config)).toEqual({})
})
