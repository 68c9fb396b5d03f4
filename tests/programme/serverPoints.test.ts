/** How students earn points in the class programme on the mock server. */

import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { POINT_RULES } from '../../server/database/programme/ledger'
import type { Homework } from '../../server/database/programme/study'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import { CLASSMATE_STUDENT_ID, CLASSMATE_USER, CURRENT_PERIOD_ID } from './seedData'

/** Finds homework of the classmate that isn't featured and has no fish. */
const findUnrewardedHomework = (db: Database) =>
  getStudyRecords(db).submittedHomework.find(
    ({ student, post, fishGifts }) => student.id === CLASSMATE_STUDENT_ID && !post.isFeatured && fishGifts.length === 0,
  )!

describe('the homework of a classmate', () => {
  let homework: Homework
  let callApiAsMainUser: ReturnType<typeof createApiClient>
  let callApiAsClassmate: ReturnType<typeof createApiClient>
  beforeEach(() => {
    const db = new Database()
    homework = findUnrewardedHomework(db)
    callApiAsMainUser = createApiClient('main', db)
    callApiAsClassmate = createApiClient(CLASSMATE_USER, db)
  })

  async function loadPointsOfClassmate(): Promise<number> {
    const { points } = await callApiAsClassmate('zarvicPoints', { activityId: CURRENT_PERIOD_ID })
    return points!
  }
  /** Gives fish to the author of the homework. A fish is a gift that is worth a point. */
  const giveFish = (fishCount: number, callApi = callApiAsMainUser) =>
    callApi('sendFish', {
      activityId: CURRENT_PERIOD_ID,
      typeId: homework.id, // The server's name for the id of the homework.
      fishCount,
    })

  test('homework gives its author a point for each fish', async () => {
    const pointsBefore = await loadPointsOfClassmate()
    await giveFish(3)
    expect(await loadPointsOfClassmate()).toBe(pointsBefore + 3)
  })

  test('each student can give at most three fish for the same homework', async () => {
    await giveFish(3)
    await expect(giveFish(1)).rejects.toMatchObject({ msg: '已达到赠送上限' })
  })

  test('students cannot give fish for their own homework', async () => {
    await expect(giveFish(3, callApiAsClassmate)).rejects.toMatchObject({ msg: '不可以给自己送鱼哦' })
  })

  test('homework gives its author points while it is featured', async () => {
    // The user `main` is a moderator, who can feature homework.
    const setFeatured = (isFeatured: boolean) =>
      callApiAsMainUser('postChoicenessOperate', { postId: homework.post.postId, type: isFeatured ? 1 : 2 })
    const pointsBefore = await loadPointsOfClassmate()
    await setFeatured(true)
    expect(await loadPointsOfClassmate()).toBe(pointsBefore + POINT_RULES.featured.points)
    await setFeatured(false)
    expect(await loadPointsOfClassmate()).toBe(pointsBefore)
  })
})
