/**
 * Tests how the app reads the directions of a result: areas of health in which the person should improve. The server
 * calls a direction a "reason", and its number `parentId`.
 */

import { describe, expect, test } from 'vitest'
import { toDirections } from '@/features/selfCheck/result/directions'

const courseList = [{ courseId: 1, courseType: 2 }]

describe('in a comparison', () => {
  // The server sends the directions of both checks in the same order, so their positions match.
  test('a direction has the values of both checks, and the earlier courses if there are no others', () => {
    const reason = { value: 20, parentId: 1, courseList: [] }
    const earlierReason = { value: 60, parentId: 1, courseList }
    expect(toDirections([reason], [earlierReason])).toEqual([{ value: 20, earlierValue: 60, courses: courseList }])
  })

  test('a direction has one value if it is missing in the earlier check', () => {
    expect(toDirections([{ value: 40, parentId: 3 }], [])).toEqual([{ value: 40, courses: [] }])
  })
})

test('from number 7 on, a direction only has courses, and its value is ignored', () => {
  const reason = { value: 5, parentId: 7, courseList }
  expect(toDirections([reason], [{ value: 9 }])).toEqual([{ courses: courseList }])
})
