import { beforeEach, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { FAMILY_CLASS, GROWTH_CAMP } from '../../server/catalogue/giftPackages'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { createApiClient } from '../support/apiClient'

/** What the mock server does with gift packages. Each test starts with a user who has claimed none. */

const FIRST_COURSE_ID = 2101
const SECOND_COURSE_ID = 2102

let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  callApi = createApiClient('learner')
})

test('each package has to be claimed by itself', async () => {
  await callApi('collectGiftPackage', { giftId: FAMILY_CLASS })
  expect(await callApi('isReceive', { giftId: FAMILY_CLASS })).toBe(true)
  expect(await callApi('isReceive', { giftId: GROWTH_CAMP })).toBe(false)
})

test('for guests, no package is claimed', async () => {
  expect(await createApiClient('guest')('isReceive', { giftId: FAMILY_CLASS })).toBe(false)
})

test('the homework for a course unlocks the next one in the list and in the player', async () => {
  const loadUnlockedIds = async () => {
    const { giftPackagePojoList } = await callApi('getGiftPackageList', { giftId: FAMILY_CLASS })
    return giftPackagePojoList!.filter(({ unlock }) => unlock).map(({ courseId }) => courseId)
  }
  const loadInPlayer = (id: number) =>
    callApi('audioPlayNext', { type: ITEM_TYPE.FAMILY_CLASS_COURSE, id, order: 'desc' })

  await callApi('collectGiftPackage', { giftId: FAMILY_CLASS })
  expect(await loadUnlockedIds()).toEqual([FIRST_COURSE_ID])
  await expect(loadInPlayer(SECOND_COURSE_ID)).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })

  const content = '我们家缺的是运动，这周晚饭后一起下楼走走。'
  await callApi('submitLesson', { pkId: FIRST_COURSE_ID, type: 'course', content })
  expect(await loadUnlockedIds()).toEqual([FIRST_COURSE_ID, SECOND_COURSE_ID])
  expect(await loadInPlayer(FIRST_COURSE_ID)).toMatchObject({ nextOne: SECOND_COURSE_ID })
})
