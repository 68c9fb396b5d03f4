/** How students earn points in the class programme on the mock server. */

import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { findStudent } from '../../server/database/practice/activities'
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
  /** A fish is a gift that is worth a point. */
  const giveFish = (fishCount: number, callApi = callApiAsMainUser) =>
    callApi('sendFish', { activityId: CURRENT_PERIOD_ID, typeId: homework.id, fishCount })

  test('gives its author a point for each fish', async () => {
    const pointsBefore = await loadPointsOfClassmate()
    await giveFish(3)
    expect(await loadPointsOfClassmate()).toBe(pointsBefore + 3)
  })

  test('accepts at most three fish from each student', async () => {
    await giveFish(3)
    await expect(giveFish(1)).rejects.toMatchObject({ msg: '已达到赠送上限' })
  })

  test('accepts no fish from its author', async () => {
    await expect(giveFish(3, callApiAsClassmate)).rejects.toMatchObject({ msg: '不可以给自己送鱼哦' })
  })

  test('gives its author points while it is featured', async () => {
    const FEATURE = 1
    const STOP_FEATURING = 2
    const { postId } = homework.post
    const pointsBefore = await loadPointsOfClassmate()
    await callApiAsMainUser('postChoicenessOperate', { postId, type: FEATURE })
    expect(await loadPointsOfClassmate()).toBe(pointsBefore + POINT_RULES.featured.points)
    await callApiAsMainUser('postChoicenessOperate', { postId, type: STOP_FEATURING })
    expect(await loadPointsOfClassmate()).toBe(pointsBefore)
  })
})

test('every past day has a daily champion, who has earned the most points, and today has none yet', () => {
  const db = new Database()
  const championEntries = getStudyRecords(db).ledger.filter(
    ({ type, studentId }) => type === 'dailyChampion' && findStudent(db, studentId)!.activityId === CURRENT_PERIOD_ID,
  )
  const days = new Set(championEntries.map(({ sourceName }) => sourceName))
  const PAST_DAYS = [1, 2, 3, 4, 5, 6, 7] // Today is day 8.
  expect([...days]).toEqual(PAST_DAYS.map((day) => `第${day}学习日`))
})
