/** Tests how the mock server unlocks chat lessons. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** This lesson is locked until two friends have opened it by the user's link. */
const LOCKED_LESSON_ID = 805

test('each friend who opens a shared lesson counts once, until the lesson is unlocked', async () => {
  const db = new Database()
  const callApi = createApiClient('customer', db)
  const sharerId = getSeedUser(db, 'customer').userId
  /** The visitor opens the user's link. The server calls the user who has shared a link `parentId`. */
  const openSharedLesson = (visitor: SeedUserKey | 'guest') =>
    createApiClient(visitor, db)('introduceStudy', { interactId: LOCKED_LESSON_ID, parentId: sharerId })
  const loadFirstStep = () => callApi('particulars', { interactId: LOCKED_LESSON_ID, processNumber: 1 })

  await openSharedLesson('customer')
  await openSharedLesson('guest')
  await openSharedLesson('teacher')
  await openSharedLesson('teacher')
  const lock = await callApi('interactUnlock', { learnId: LOCKED_LESSON_ID })
  expect(lock).toMatchObject({ lockState: 0, needToShareNum: 1 })
  await expect(loadFirstStep()).rejects.toMatchObject({ msg: '该课程还没有解锁' })

  await openSharedLesson('learner')
  expect(await loadFirstStep()).toMatchObject({ dataCode: 1 })
})
