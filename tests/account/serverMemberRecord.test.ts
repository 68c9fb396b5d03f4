import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { Database } from '../../server/core/database'
import { DAY } from '../../server/core/time'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

describe('the mock server\'s record for the "mine" tab', () => {
  test('the record counts study time, finished lessons and credits', async () => {
    const db = new Database()
    const callApi = createApiClient('newUser', db)
    const ONE_AND_A_HALF_HOURS = 5400
    await callApi('studyDuration', { duration: ONE_AND_A_HALF_HOURS })
    await callApi('completeLesson', { pkId: 3001, type: 'audio' })
    await callApi('completeLesson', { pkId: 3002, type: 'audio' })
    await callApi('completeLesson', { pkId: 3001, type: 'audio' }) // Doesn't count again.
    await callApi('completeLesson', { pkId: 2001, type: 'course' })
    await callApi('completeLesson', { pkId: 2001, type: 'article' }) // The text of the same course doesn't count.
    await callApi('completeCampLesson', { courseId: 7001 })
    expect((await callApi('memberIndex')).userinfo).toMatchObject({
      userid: `V${getSeedUser(db, 'newUser').userId}`,
      allTime: '1.5h',
      lessCount: 4,
      totalIntegral: 4,
    })
  })

  test('the record counts the days in a row on which the user has studied, until they miss a day', async () => {
    const db = new Database()
    const callApi = createApiClient('newUser', db)
    const getStreakDays = async () => (await callApi('memberIndex')).userinfo!.contuinDays
    function startNextDay() {
      const time = db.now() + DAY
      db.now = () => time
    }
    await callApi('studyDuration', { duration: 60 })
    startNextDay()
    await callApi('studyDuration', { duration: 60 })
    startNextDay()
    expect(await getStreakDays(), 'the user can still study today').toBe(2)
    startNextDay()
    expect(await getStreakDays()).toBe(0)
  })

  test("the record contains the referrer's card until the user hides it", async () => {
    const db = new Database()
    const callApi = createApiClient('newUser', db)
    const referrer = getSeedUser(db, 'teacher')
    await callApi('lockFans', { recommendId: referrer.userId }) // Makes the user a fan of the referrer.
    const { recommendUserInfo } = await callApi('memberIndex')
    expect(recommendUserInfo).toMatchObject({ nickName: referrer.nickName, lockStatus: 0 })
    await callApi('parentCardSetting', { openParentCard: 0 })
    expect((await callApi('memberIndex')).recommendUserInfo).toBeUndefined()
  })

  test('the record counts the self-checks that were made with each form', async () => {
    const { userinfo } = await createApiClient('main')('memberIndex')
    expect(userinfo!.selfCheckInfoVOList![0].count).toBeGreaterThan(0)
  })

  test('guests have no record, and no roles either', async () => {
    const callApi = createApiClient('guest')
    await expect(callApi('memberIndex')).rejects.toMatchObject({ code: RESPONSE_CODE.UNAUTHORIZED })
    expect(await callApi('hasRole')).toBe(false)
  })
})
