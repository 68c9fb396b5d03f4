import { describe, expect, test } from 'vitest'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import { CAMP_ERROR, UNLOCK_REQUIREMENT } from '@/apis/records/camps'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** What the mock server does with training camps, whose lessons are grouped into stages. */

const CAMP_ID = 1
const CLOSED_CAMP_ID = 3
const FIRST_STAGE_ID = 11
const SECOND_STAGE_ID = 12
const FIRST_LESSON_ID = 7001
/** The second lesson. Users have to pass a quiz to unlock it. */
const QUIZ_LESSON_ID = 7002
/** The last lesson of the first stage. */
const THIRD_LESSON_ID = 7003
const LESSON_OF_SECOND_STAGE_ID = 7004
const WITHDRAWN_LESSON_ID = 7006

/** Hasn't studied any lesson yet. */
const BEGINNER = 'learner'
/** Has finished the first stage, and needs the help of one more friend for the second one. */
const INVITER = 'teamLeader'
const FRIEND = 'salesperson'

/** Asks the server whether the user can open a lesson, and if not, what is missing. */
async function getVerdict(callApi: ReturnType<typeof createApiClient>, courseId: number, stageId = FIRST_STAGE_ID) {
  const response = await callApi('judgeZarvicTrainingClickCourse', { trainingId: CAMP_ID, stageId, courseId })
  return response.value
}

describe('unlocking', () => {
  test('a finished lesson gives access to the quiz for the next one, but not for other users', async () => {
    const db = new Database()
    const callApi = createApiClient(BEGINNER, db)
    expect(await getVerdict(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)
    await callApi('completeCampLesson', { courseId: FIRST_LESSON_ID })
    expect(await getVerdict(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.QUIZ)
    expect(await getVerdict(createApiClient('customer', db), QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)
  })

  test('a passed quiz unlocks its lesson, which has to be finished before the next one', async () => {
    const callApi = createApiClient(BEGINNER)
    await callApi('completeCampLesson', { courseId: FIRST_LESSON_ID })
    await callApi('zarvicSubmitAnswer', { courseId: QUIZ_LESSON_ID, trainingId: CAMP_ID })
    expect(await getVerdict(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.NONE)
    expect(await getVerdict(callApi, THIRD_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)

    await callApi('completeCampLesson', { courseId: QUIZ_LESSON_ID })
    expect(await getVerdict(callApi, THIRD_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.NONE)
    const camp = await callApi('getZarvicCourseList', { trainingId: CAMP_ID })
    const LESSON_COUNT = 6
    const POINTS_PER_LESSON = 10
    expect(camp).toMatchObject({ total: LESSON_COUNT, integral: 2 * POINTS_PER_LESSON })
  })

  /** The visitor opens a link to the camp that the inviter has shared. A link that names a stage is an invitation. */
  function openSharedLink(db: Database, visitor: SeedUserKey | 'guest', query: { stageId?: number }) {
    const shareId = getSeedUser(db, INVITER).userId
    return createApiClient(visitor, db)('getZarvicCourseList', {
      trainingId: CAMP_ID,
      shareId,
      shareState: 1,
      ...query,
    })
  }
  const INVITATION = { stageId: SECOND_STAGE_ID }
  const ORDINARY_LINK = {}

  test.each([
    { title: 'an invitation that the inviter opens', visitor: INVITER, query: INVITATION },
    { title: 'an invitation that a guest opens', visitor: 'guest', query: INVITATION },
    { title: 'a second visit of the friend who has already helped', visitor: 'customer', query: INVITATION },
    { title: 'a link without a stage', visitor: FRIEND, query: ORDINARY_LINK },
  ] as const)('$title does not help to unlock the second stage', async ({ visitor, query }) => {
    const db = new Database()
    const callInviterApi = createApiClient(INVITER, db)
    await openSharedLink(db, visitor, query)
    expect(await getVerdict(callInviterApi, LESSON_OF_SECOND_STAGE_ID, SECOND_STAGE_ID)).toBe(UNLOCK_REQUIREMENT.INVITE)
    const stage = await callInviterApi('getZarvicTrainingShareStageInfo', { trainingId: CAMP_ID, ...INVITATION })
    expect(stage.surplusShareCount).toBe(1)
  })

  test('an invitation that another friend opens unlocks the second stage', async () => {
    const db = new Database()
    await openSharedLink(db, FRIEND, INVITATION)
    expect(await getVerdict(createApiClient(INVITER, db), LESSON_OF_SECOND_STAGE_ID, SECOND_STAGE_ID)).toBe(
      UNLOCK_REQUIREMENT.NONE,
    )
  })
})

describe('access', () => {
  test.each([
    ['zarvicCourseDetail', { courseId: QUIZ_LESSON_ID }],
    ['audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id: QUIZ_LESSON_ID }],
    ['completeCampLesson', { courseId: QUIZ_LESSON_ID }],
    ['zarvicSubmitAnswer', { courseId: QUIZ_LESSON_ID }],
    ['submitLesson', { type: 'zarvic', pkId: QUIZ_LESSON_ID, content: '好'.repeat(100) }],
  ] as const)('%s rejects a locked lesson', async (endpoint, fields) => {
    await expect(createApiClient(BEGINNER)(endpoint, fields)).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
  })

  test('a closed camp is rejected with its own code', async () => {
    const request = createApiClient(BEGINNER)('getZarvicCourseList', { trainingId: CLOSED_CAMP_ID })
    await expect(request).rejects.toMatchObject({ code: CAMP_ERROR.CLOSED })
  })

  test('a withdrawn lesson is rejected with its own code', async () => {
    const callApi = createApiClient(BEGINNER)
    const rejection = { code: CAMP_ERROR.LESSON_CHANGED }
    const fields = { stageId: SECOND_STAGE_ID, courseId: WITHDRAWN_LESSON_ID }
    await expect(callApi('judgeZarvicTrainingClickCourse', fields)).rejects.toMatchObject(rejection)
    const homework = { type: 'zarvic', pkId: WITHDRAWN_LESSON_ID, content: '好'.repeat(100) }
    await expect(callApi('submitLesson', homework)).rejects.toMatchObject(rejection)
  })
})

test('the player goes on to the next unlocked lesson, and stops after the last one', async () => {
  const getNeighbors = (id: number) =>
    createApiClient(INVITER)('audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id, order: 'desc' })
  expect(await getNeighbors(QUIZ_LESSON_ID)).toMatchObject({ lastOne: FIRST_LESSON_ID, nextOne: THIRD_LESSON_ID })
  expect(await getNeighbors(THIRD_LESSON_ID)).toMatchObject({ nextOne: -1 })
})

test.each([
  { name: 'an audio lesson', type: 'audio', id: 3003, resourceType: POST_LESSON_TYPE.AUDIO },
  { name: 'a camp lesson', type: 'zarvic', id: FIRST_LESSON_ID, resourceType: POST_LESSON_TYPE.CAMP_LESSON },
])('a message about $name appears in the list for this lesson', async ({ type, id, resourceType }) => {
  const callApi = createApiClient(BEGINNER)
  const content = '照着做了三天，家里安静多了，继续坚持。'
  await callApi('submitLesson', { type, pkId: id, content, postRight: 1 })
  const NEWEST_FIRST = 2
  const list = await callApi('getHomeworkPostList', { type: 3, resourceId: id, resourceType, order: NEWEST_FIRST })
  expect(list.circlePostVoList?.[0]).toMatchObject({ postContent: content, postResourceVo: { resourceId: id } })
})
