/** Tests how the class programme interprets errors from the server. */

import { expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import { getErrorKind } from '@/features/programme/home/homeErrors'

test.each([
  { msg: 'ZV_SCOPE_REQUIRED', code: 1, kind: 'outOfScope' },
  // Only the first code in the message counts.
  { msg: 'ZV_OTHER ZV_SCOPE_REQUIRED', code: 1, kind: 'network' },
  { msg: 'ZV_PERIOD_ACCESS_DENIED', code: 1, kind: 'forbidden' },
  { msg: 'Token 已过期', code: 1, kind: 'unauthenticated' },
  { msg: '', code: 401, kind: 'unauthenticated' },
  // This code only contains 401.
  { msg: '忙', code: 14012, kind: 'network' },
])('an error with the message "$msg" and the code $code is of the kind $kind', ({ msg, code, kind }) => {
  const error = new RequestError(msg, 'rejected', { code })
  expect(getErrorKind(error)).toBe(kind)
})
