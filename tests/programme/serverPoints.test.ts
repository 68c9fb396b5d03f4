import { beforeEach, describe, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import { CLASSMATE, CLASSMATE_STUDENT_ID, CURRENT_PERIOD_ID } from './seedData'

/** What gives students points in the class programme. */

const activityId = CURRENT_PERIOD_ID

let db: Database
beforeEach(() => {
  db = new Database()
})

describe('the homework of a classmate', () => {
  let callApi: ReturnType<typeof createApiClient>
  let callAsClassmate: ReturnType<typeof createApiClient>
  let homework: ReturnType<typeof findPlainHomework>
  beforeEach(() => {
    callApi = createApiClient('main', db)
    callAsClassmate = createApiClient(CLASSMATE, db)
    homework = findPlainHomework()
  })

  /** Finds homework of the classmate that isn't featured and has no fish. */
  const findPlainHomework = () =>
    getStudyRecords(db).submittedHomework.find(
      ({ student, post, fishGifts }) =>
        student.id === CLASSMATE_STUDENT_ID && !post.isFeatured && fishGifts.length === 0,
    )!
  const loadPoints = async () => (await callAsClassmate('zarvicPoints', { activityId })).points!
  const giveFish = (fishCount: number, callAs = callApi) =>
    callAs('sendFish', { activityId, typeId: homework.id, fishCount })

  test('gives its author a point for each fish', async () => {
    const pointsBefore = await loadPoints()
    await giveFish(3)
    expect(await loadPoints()).toBe(pointsBefore + 3)
  })

  test('takes three fish from each student', async () => {
    await giveFish(3)
    await expect(giveFish(1)).rejects.toMatchObject({ msg: '已达到赠送上限' })
  })

  test('takes no fish from its author', async () => {
    await expect(giveFish(3, callAsClassmate)).rejects.toMatchObject({ msg: '不可以给自己送鱼哦' })
  })

  test('gives its author points while it is featured', async () => {
    const FEATURE = 1
    const STOP_FEATURING = 2
    const POINTS_FOR_FEATURED_HOMEWORK = 5
    const { postId } = homework.post
    const pointsBefore = await loadPoints()
    await callApi('postChoicenessOperate', { postId, type: FEATURE })
    expect(await loadPoints()).toBe(pointsBefore + POINTS_FOR_FEATURED_HOMEWORK)
    await callApi('postChoicenessOperate', { postId, type: STOP_FEATURING })
    expect(await loadPoints()).toBe(pointsBefore)
  })
})

test('every past day has a student with the most points, and today has none yet', () => {
  // The id of a student consists of the id of the period and three more digits.
  const isInPeriod = (studentId: number) => Math.floor(studentId / 1000) === activityId
  const entries = getStudyRecords(db).ledger.filter(
    ({ type, studentId }) => type === 'dailyChampion' && isInPeriod(studentId),
  )
  const days = new Set(entries.map(({ sourceName }) => sourceName))
  const PAST_DAYS = [1, 2, 3, 4, 5, 6, 7]
  expect([...days]).toEqual(PAST_DAYS.map((day) => `第${day}学习日`))
})
