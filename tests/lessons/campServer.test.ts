import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const NEW = 3
const NEEDS_A_FRIEND = 1
type Ask = ReturnType<typeof createApiClient>
const verdict = async (callApi: Ask, courseId: number, stageId = 11) =>
  (await callApi('judgeZarvicTrainingClickCourse', { trainingId: 1, stageId, courseId })).value

test('a finished lesson brings the next one’s quiz, or opens it, for this member alone', async () => {
  const db = new Database()
  const callApi = createApiClient(NEW, db)
  expect(await verdict(callApi, 7002)).toBe(4)
  await callApi('completeCampLesson', { courseId: 7001 })
  expect([await verdict(callApi, 7002), await verdict(createApiClient(4, db), 7002)]).toEqual([2, 4])
  await callApi('zarvicSubmitAnswer', { courseId: 7002, trainingId: 1 })
  expect([await verdict(callApi, 7002), await verdict(callApi, 7003)]).toEqual([1, 4])
  await callApi('completeCampLesson', { courseId: 7002 })
  expect(await verdict(callApi, 7003)).toBe(1)
  expect(await callApi('getZarvicCourseList', { trainingId: 1 })).toMatchObject({ total: 6, integral: 20 })
})

test('a friend counts once, and neither the sharer nor a guest is one', async () => {
  const db = new Database()
  const sharer = createApiClient(NEEDS_A_FRIEND, db)
  const invitation = { trainingId: 1, stageId: 12, shareId: 1002, shareState: 1 }
  for (const visitor of [NEEDS_A_FRIEND, 2, 'guest'] as const)
    await createApiClient(visitor, db)('getZarvicCourseList', invitation)
  await createApiClient('salesperson', db)('getZarvicCourseList', { ...invitation, stageId: undefined })
  expect(await verdict(sharer, 7004, 12)).toBe(3)
  expect(await sharer('getZarvicTrainingShareStageInfo', invitation)).toMatchObject({ surplusShareCount: 1 })
  await createApiClient('salesperson', db)('getZarvicCourseList', invitation)
  expect(await verdict(sharer, 7004, 12)).toBe(1)
})

test.each([
  ['zarvicCourseDetail', { courseId: 7002 }, 1],
  ['audioPlayNext', { type: 14, id: 7002 }, 1],
  ['completeCampLesson', { courseId: 7002 }, 1],
  ['zarvicSubmitAnswer', { courseId: 7002 }, 1],
  ['submitLesson', { type: 'zarvic', pkId: 7002, content: '好'.repeat(100) }, 1],
  ['getZarvicCourseList', { trainingId: 3 }, 10001],
  ['judgeZarvicTrainingClickCourse', { stageId: 12, courseId: 7006 }, 10002],
] as const)('%s refuses what is locked, closed or withdrawn', async (name, fields, code) => {
  await expect(createApiClient(NEW)(name, fields)).rejects.toMatchObject({ code })
})

test('the player goes on through the open lessons only', async () => {
  const around = (id: number) => createApiClient(NEEDS_A_FRIEND)('audioPlayNext', { type: 14, id, order: 'desc' })
  expect([await around(7002), await around(7003)]).toMatchObject([{ lastOne: 7001, nextOne: 7003 }, { nextOne: -1 }])
})

test.each([
  ['audio', 3003, 3],
  ['zarvic', 7001, 8],
])('a message on %s stands under its lesson', async (type, id, resourceType) => {
  const callApi = createApiClient(NEW)
  const content = '照着做了三天，家里安静多了，继续坚持。'
  await callApi('submitLesson', { type, pkId: id, content, postRight: 1 })
  const board = await callApi('getHomeworkPostList', { type: 3, resourceId: id, resourceType, order: 2 })
  expect(board.circlePostVoList?.[0]).toMatchObject({ postContent: content, postResourceVo: { resourceId: id } })
})
