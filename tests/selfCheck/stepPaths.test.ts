import { describe, expect, test } from 'vitest'
import { getNextPath, loadStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { success } from '../support/fakeFetch'
import { useFakeServer } from './fakeServer'

/** The order of the pages in a check. */

const { setResponses } = useFakeServer()

const PERSONAL_DATA_PATH = '/pages/grow/improveData/ImproveData'

describe('the next page', () => {
  test.each([
    { title: 'is the first step at the beginning', paths: ['/a', '/b'], currentRoute: undefined, next: '/a' },
    { title: 'is the following step', paths: ['/a', '/b', '/c'], currentRoute: 'b', next: '/c' },
    {
      title: 'is the one for personal data after the last step',
      paths: ['/a', '/b'],
      currentRoute: 'b',
      next: PERSONAL_DATA_PATH,
    },
    {
      title: 'is the one for personal data after the fourth and last step',
      paths: ['/a', '/b', '/c', '/d'],
      currentRoute: 'd',
      next: PERSONAL_DATA_PATH,
    },
    {
      title: 'is the one for personal data after the fourth step, even if there are more',
      paths: ['/a', '/b', '/c', '/d', '/e', '/f'],
      currentRoute: 'd',
      next: PERSONAL_DATA_PATH,
    },
    {
      title: 'is unknown if the current page is no step of the form',
      paths: ['/a', '/b'],
      currentRoute: 'x',
      next: undefined,
    },
  ])('$title', ({ paths, currentRoute, next }) => {
    expect(getNextPath(paths, currentRoute)).toBe(next)
  })

  test('is unknown if the form has no steps, and a toast says so', () => {
    expect(getNextPath([])).toBeUndefined()
    expect(feedback.toast?.text).toBe('Path Error')
  })
})

test('a form without steps uses the steps of the previous form', async () => {
  storage.set('checkRoutePaths', ['/a'])
  storage.set('checkRouteFormId', '1')
  setResponses({ selfCheckIntroduce: success({ pageAddress: undefined }) })
  expect(await loadStepPaths('2')).toEqual(['/a'])
})
