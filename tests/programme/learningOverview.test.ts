/** Tests how the app loads the learning overview of the class programme. */

import { expect, test, vi } from 'vitest'
import { getMessageToShow } from '@/apis/http'
import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/programme'

test.each([
  { purpose: 'to show the overview', options: undefined, shownMessage: '暂时无法完成，请重试' },
  { purpose: 'to find out whether the class belongs to the programme', options: probeLegacyScope, shownMessage: '' },
])('if the app loads the overview $purpose, an ordinary class causes the message "$shownMessage"', async (testCase) => {
  // The HTTP status is 200, so the failure is visible only in the code and message of the body.
  vi.stubGlobal('fetch', async () => Response.json({ code: 1, msg: 'ZV_SCOPE_REQUIRED' }))
  const error = await getZarvicLearningOverview({}, testCase.options).catch((reason: unknown) => reason)
  expect(getMessageToShow(error)).toBe(testCase.shownMessage)
})

// JSON keeps the null and has no entry for the missing field, and loading must preserve that
// difference.
test('a day without a subject stays different from a day that inherits its subject', async () => {
  const days = [{ subjectId: null }, {}]
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, msg: '', data: { days } }))
  // toEqual would ignore a subjectId of undefined added to the second day, but toStrictEqual
  // doesn't.
  expect(await getZarvicLearningOverview()).toStrictEqual({ days })
})
