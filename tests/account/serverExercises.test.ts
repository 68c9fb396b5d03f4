import { describe, expect, test } from 'vitest'
import { EXERCISE_TYPE } from '@/apis/records/coachExercises'
import { Database } from '../../server/core/database'
import { getExercises } from '../../server/account/exercises'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

describe("on the mock server, the exercises of a coach's trainees", () => {
  test('the totals of the exercises include all pages of the list', async () => {
    const db = new Database()
    const callApi = createApiClient('main', db)
    const PAGE_SIZE = 30
    const loadSecondPage = (trainType: number) =>
      callApi('getTrainList', { trainType, pageIndex: 2, pageSize: PAGE_SIZE })
    const traineeCount = new Set(getExercises(db).map(({ userId }) => userId)).size
    expect(traineeCount).toBeGreaterThan(PAGE_SIZE)

    const all = await loadSecondPage(EXERCISE_TYPE.ALL)
    expect(all.numberPeople).toBe(traineeCount)
    expect(all.trainUserVOList).toHaveLength(traineeCount - PAGE_SIZE)
    const minutes = await loadSecondPage(EXERCISE_TYPE.ONE_MINUTE)
    const stories = await loadSecondPage(EXERCISE_TYPE.STORY)
    expect(minutes.numberTimes! + stories.numberTimes!).toBe(all.numberTimes)
  })

  test('a coach can search the exercises by the name of the trainee', async () => {
    const db = new Database()
    const trainee = getSeedUser(db, 'teamLeader')
    const exercises = getExercises(db).filter(({ userId }) => userId === trainee.userId)
    const response = await createApiClient('main', db)('getTrainList', { nickname: trainee.nickName.slice(0, 2) })
    expect(response).toMatchObject({ numberPeople: 1, numberTimes: exercises.length })
  })

  test('only coaches can see the exercises', async () => {
    await expect(createApiClient('customer')('getTrainList')).rejects.toMatchObject({ msg: '暂无权限' })
  })
})
