/** Tests the order of the pages in a health self-check. */

import { describe, expect, test } from 'vitest'
import { getNextPath, loadStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { useFakeServer } from './fakeServer'

const { setResponses } = useFakeServer()

const PERSONAL_DATA_PATH = '/pages/grow/improveData/ImproveData'

describe('the next page', () => {
  // Unlike paths, the current route doesn't begin with a slash. A form has at most four steps.
  test.each([
    {
      title: 'the first step is next if no step is open yet',
      paths: ['/a', '/b'],
      currentRoute: undefined,
      next: '/a',
    },
    { title: 'the following step is next if there is one', paths: ['/a', '/b', '/c'], currentRoute: 'b', next: '/c' },
    {
      title: 'the personal data page follows the last step',
      paths: ['/a', '/b'],
      currentRoute: 'b',
      next: PERSONAL_DATA_PATH,
    },
    {
      title: 'the personal data page follows the fourth step, even if the server lists more',
      paths: ['/a', '/b', '/c', '/d', '/e', '/f'],
      currentRoute: 'd',
      next: PERSONAL_DATA_PATH,
    },
    {
      title: 'the next page is unknown if the current one is not a step of the form',
      paths: ['/a', '/b'],
      currentRoute: 'x',
      next: undefined,
    },
  ])('$title', ({ paths, currentRoute, next }) => {
    expect(getNextPath(paths, currentRoute)).toBe(next)
    expect(feedback.toast).toBeUndefined()
  })

  test('the next page is unknown if the form has no steps, and the user sees an error', () => {
    expect(getNextPath([])).toBeUndefined()
    expect(feedback.toast?.text).toBe('Path Error')
  })
})

// This is the platform's rule, because some forms have no paths of their own.
test('a form for which the server sends no paths has the same steps as the form opened before', async () => {
  storage.set('checkRoutePaths', ['/a'])
  storage.set('checkRouteFormId', '1')
  setResponses({ selfCheckIntroduce: success({ pageAddress: undefined }) })
  expect(await loadStepPaths('2')).toEqual(['/a'])
})
