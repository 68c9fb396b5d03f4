/** Where a course resumes. All courses in these tests belong to the column 5. */

import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { playItem } from '@/store/player'
import { createCourseRequest, openPlayerPageBeforeEach } from './playerPage'
import { phone, playToEnd, playUntil } from './simulatedPhone'

openPlayerPageBeforeEach()

/**
 * The storage key of the positions in seconds. Each position is stored under the type, the column and the id of its
 * course.
 */
const POSITIONS_KEY = 'audioPositionData'

/** The ids of this column and of column 5 begin with the same digit, but the columns must not be mixed up. */
const POSITION_IN_OTHER_COLUMN = { type1columnId55audio9: 30 }

test('a course resumes where the user left it', async () => {
  storage.set(POSITIONS_KEY, { type1columnId5audio1: 125 })
  await playItem(createCourseRequest(1))
  expect(phone.track?.startAt).toBe(125)
})

test('each column keeps the position of the last course, until that has ended', async () => {
  storage.set(POSITIONS_KEY, { type1columnId5audio1: 125, ...POSITION_IN_OTHER_COLUMN })
  await playItem(createCourseRequest(2))
  playUntil(40)
  expect(storage.get(POSITIONS_KEY)).toEqual({ type1columnId5audio2: 40, ...POSITION_IN_OTHER_COLUMN })
  playToEnd()
  expect(storage.get(POSITIONS_KEY)).toEqual(POSITION_IN_OTHER_COLUMN)
})
