/** What the mock server does with gift packages. Each test starts with a user who has claimed none. */

import { beforeEach, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { FAMILY_CLASS_ID, GROWTH_CAMP_ID } from '../../server/database/lessons/seeds/giftPackages'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { createApiClient } from '../support/apiClient'

// The first two courses of the family class
const FIRST_COURSE_ID = 2101
const SECOND_COURSE_ID = 2102

let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  callApi = createApiClient('learner')
})

async function loadUnlockedIds() {
  const { giftPackagePojoList } = await callApi('getGiftPackageList', { giftId: FAMILY_CLASS_ID })
  return giftPackagePojoList!.filter(({ unlock }) => unlock).map(({ courseId }) => courseId)
}

/** Loads a course as the player does. For packages, the app sends "desc", which means the order of the list. */
const loadInPlayer = (id: number) =>
  callApi('audioPlayNext', { type: ITEM_TYPE.FAMILY_CLASS_COURSE, id, order: 'desc' })

const submitHomework = (courseId: number) =>
  callApi('submitLesson', {
    pkId: courseId,
    type: 'course',
    content: '我们家缺的是运动，这周晚饭后一起下楼走走。',
  })

test('claiming one package does not claim the other', async () => {
  await callApi('collectGiftPackage', { giftId: FAMILY_CLASS_ID })
  expect(await callApi('isReceive', { giftId: FAMILY_CLASS_ID })).toBe(true)
  expect(await callApi('isReceive', { giftId: GROWTH_CAMP_ID })).toBe(false)
})

test('a guest has not claimed any package', async () => {
  expect(await createApiClient('guest')('isReceive', { giftId: FAMILY_CLASS_ID })).toBe(false)
})

test('the homework for a course unlocks the next one in the list and in the player', async () => {
  await callApi('collectGiftPackage', { giftId: FAMILY_CLASS_ID })
  expect(await loadUnlockedIds()).toEqual([FIRST_COURSE_ID])
  const rejection = { code: RESPONSE_CODE.REJECTED }
  await expect(loadInPlayer(SECOND_COURSE_ID)).rejects.toMatchObject(rejection) // This course is still locked.

  await submitHomework(FIRST_COURSE_ID)
  expect(await loadUnlockedIds()).toEqual([FIRST_COURSE_ID, SECOND_COURSE_ID])
  expect(await loadInPlayer(FIRST_COURSE_ID)).toMatchObject({ nextOne: SECOND_COURSE_ID })
})
