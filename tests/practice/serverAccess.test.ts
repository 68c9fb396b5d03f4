/** Which users can see the home page, the courses and the texts of a practical class. */

import { expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { createApiClient } from '../support/apiClient'
import { MAIN_STUDENT_ID, SLEEP_ACTIVITY_ID } from './seedData'

/** Finds the course that the students of the sleep class have to learn today. */
async function findCurrentCourse() {
  const { todayList = [] } = await createApiClient('main')('getPracticeMainList', { activiteId: SLEEP_ACTIVITY_ID })
  return todayList[0]
}

test('a student can play the course of the day', async () => {
  const { courseId, duration } = await findCurrentCourse()
  const fields = { type: ITEM_TYPE.SCHEDULED_COURSE, id: courseId }
  const { playInfo } = await createApiClient('main')('audioPlayNext', fields)
  expect(playInfo?.duration).toBe(duration)
})

test('other users can see neither the home page nor its courses and the texts of students', async () => {
  const { courseId } = await findCurrentCourse()
  const callAsStranger = createApiClient('newcomer')
  const rejection = { code: 1 }
  const share = { activityId: SLEEP_ACTIVITY_ID, studentId: MAIN_STUDENT_ID }

  await expect(callAsStranger('getPracticeMainList', { activiteId: SLEEP_ACTIVITY_ID })).rejects.toMatchObject(
    rejection,
  )
  await expect(
    callAsStranger('audioPlayNext', { type: ITEM_TYPE.SCHEDULED_COURSE, id: courseId }),
  ).rejects.toMatchObject(rejection)
  await expect(callAsStranger('getShareDetailData', share)).rejects.toMatchObject(rejection)
})
