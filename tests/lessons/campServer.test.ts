/** Tests how the mock server unlocks the lessons of training camps, which are grouped into stages. */

import { describe, expect, test } from 'vitest'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import { CAMP_ERROR, UNLOCK_REQUIREMENT } from '@/apis/records/camps'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

type ApiClient = ReturnType<typeof createApiClient>

const CAMP_ID = 1
const CLOSED_CAMP_ID = 3
const FIRST_STAGE_ID = 11
const SECOND_STAGE_ID = 12
const FIRST_LESSON_ID = 7001
/** The second lesson. Users have to pass a quiz to unlock it. */
const QUIZ_LESSON_ID = 7002
/** The last lesson of the first stage. */
const THIRD_LESSON_ID = 7003
/** The first lesson of the second stage. */
const FOURTH_LESSON_ID = 7004
const WITHDRAWN_LESSON_ID = 7006

/** Hasn't studied any lesson yet. */
const BEGINNER = 'learner'
/** Has finished the first stage, and needs the help of one more friend for the second one. */
const INVITER = 'teamLeader'
/** Has already helped the inviter, and hasn't studied any lesson yet. */
const EARLIER_FRIEND = 'customer'
const NEW_FRIEND = 'salesperson'

/** Long enough for homework. */
const HOMEWORK = '照着做了三天，家里安静多了，继续坚持。'

/** Asks the server what the user has to do to unlock a lesson. Returns one of `UNLOCK_REQUIREMENT`. */
async function getRequirement(callApi: ApiClient, courseId: number, stageId = FIRST_STAGE_ID) {
  const response = await callApi('judgeZarvicTrainingClickCourse', { trainingId: CAMP_ID, stageId, courseId })
  return response.value
}

describe('unlocking', () => {
  test('a user who finishes a lesson can take the quiz for the next one, but other users can not', async () => {
    const db = new Database()
    const callApi = createApiClient(BEGINNER, db)
    expect(await getRequirement(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)
    await callApi('completeCampLesson', { courseId: FIRST_LESSON_ID })
    expect(await getRequirement(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.QUIZ)

    const callApiAsOtherUser = createApiClient(EARLIER_FRIEND, db)
    expect(await getRequirement(callApiAsOtherUser, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)
  })

  test('a passed quiz unlocks its lesson, which has to be finished before the next one', async () => {
    const callApi = createApiClient(BEGINNER)
    await callApi('completeCampLesson', { courseId: FIRST_LESSON_ID })
    await callApi('zarvicSubmitAnswer', { courseId: QUIZ_LESSON_ID, trainingId: CAMP_ID })
    expect(await getRequirement(callApi, QUIZ_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.NONE)
    expect(await getRequirement(callApi, THIRD_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)

    await callApi('completeCampLesson', { courseId: QUIZ_LESSON_ID })
    expect(await getRequirement(callApi, THIRD_LESSON_ID)).toBe(UNLOCK_REQUIREMENT.NONE)
  })

  test('each finished lesson earns ten points', async () => {
    const callApi = createApiClient(BEGINNER)
    const getPoints = async () => (await callApi('getZarvicCourseList', { trainingId: CAMP_ID })).integral
    expect(await getPoints()).toBe(0)
    await callApi('completeCampLesson', { courseId: FIRST_LESSON_ID })
    expect(await getPoints()).toBe(10)
    await callApi('zarvicSubmitAnswer', { courseId: QUIZ_LESSON_ID, trainingId: CAMP_ID })
    await callApi('completeCampLesson', { courseId: QUIZ_LESSON_ID })
    expect(await getPoints()).toBe(20)
  })

  test('the number of lessons does not include the withdrawn one', async () => {
    const camp = await createApiClient(BEGINNER)('getZarvicCourseList', { trainingId: CAMP_ID })
    const lessonIds = camp.stageBeanList!.flatMap(({ courseBeanList }) => courseBeanList!.map((row) => row.courseId))
    expect(lessonIds).not.toContain(WITHDRAWN_LESSON_ID)
    expect(camp.total).toBe(6)
    expect(lessonIds).toHaveLength(6)
  })
})

describe('invitations', () => {
  /** The visitor opens a link to the camp that the inviter has shared. A link that names a stage is an invitation. */
  function openSharedLink(db: Database, visitor: SeedUserKey | 'guest', query: { stageId?: number }) {
    const shareId = getSeedUser(db, INVITER).userId
    const SHARER_HAS_PHONE = 1
    const callApi = createApiClient(visitor, db)
    return callApi('getZarvicCourseList', { trainingId: CAMP_ID, shareId, shareState: SHARER_HAS_PHONE, ...query })
  }
  /** Asks the server what the inviter has to do to unlock the second stage. */
  const getRequirementOfInviter = (db: Database) =>
    getRequirement(createApiClient(INVITER, db), FOURTH_LESSON_ID, SECOND_STAGE_ID)

  const INVITATION = { stageId: SECOND_STAGE_ID }
  const ORDINARY_LINK = {}

  test.each([
    { title: 'an invitation that the inviter opens', visitor: INVITER, query: INVITATION },
    { title: 'an invitation that a guest opens', visitor: 'guest', query: INVITATION },
    { title: 'a second visit of the friend who has already helped', visitor: EARLIER_FRIEND, query: INVITATION },
    { title: 'a link without a stage', visitor: NEW_FRIEND, query: ORDINARY_LINK },
  ] as const)('$title does not help to unlock the second stage', async ({ visitor, query }) => {
    const db = new Database()
    await openSharedLink(db, visitor, query)
    expect(await getRequirementOfInviter(db)).toBe(UNLOCK_REQUIREMENT.INVITE)
    const stageFields = { trainingId: CAMP_ID, stageId: SECOND_STAGE_ID }
    const stage = await createApiClient(INVITER, db)('getZarvicTrainingShareStageInfo', stageFields)
    expect(stage.surplusShareCount).toBe(1)
  })

  test('an invitation that another friend opens unlocks the second stage', async () => {
    const db = new Database()
    await openSharedLink(db, NEW_FRIEND, INVITATION)
    expect(await getRequirementOfInviter(db)).toBe(UNLOCK_REQUIREMENT.NONE)
  })
})

describe('access', () => {
  test.each([
    ['zarvicCourseDetail', { courseId: QUIZ_LESSON_ID }],
    ['audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id: QUIZ_LESSON_ID }],
    ['completeCampLesson', { courseId: QUIZ_LESSON_ID }],
    ['zarvicSubmitAnswer', { courseId: QUIZ_LESSON_ID, trainingId: CAMP_ID }],
    ['submitLesson', { type: 'zarvic', pkId: QUIZ_LESSON_ID, content: HOMEWORK, postRight: 1 }],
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
    const homework = { type: 'zarvic', pkId: WITHDRAWN_LESSON_ID, content: HOMEWORK, postRight: 1 }
    await expect(callApi('submitLesson', homework)).rejects.toMatchObject(rejection)
  })
})

test('the player goes on to the next lesson, but not into a locked stage', async () => {
  const NO_LESSON = -1
  const getNeighbors = (id: number) =>
    createApiClient(INVITER)('audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id, order: 'desc' })
  // The server calls the previous lesson `lastOne`.
  expect(await getNeighbors(QUIZ_LESSON_ID)).toMatchObject({ lastOne: FIRST_LESSON_ID, nextOne: THIRD_LESSON_ID })
  expect(await getNeighbors(THIRD_LESSON_ID)).toMatchObject({ nextOne: NO_LESSON })
})

test.each([
  { name: 'an audio lesson', type: 'audio', id: 3003, resourceType: POST_LESSON_TYPE.AUDIO },
  { name: 'a camp lesson', type: 'zarvic', id: FIRST_LESSON_ID, resourceType: POST_LESSON_TYPE.CAMP_LESSON },
])('a message about $name appears in the list for this lesson', async ({ type, id, resourceType }) => {
  const callApi = createApiClient(BEGINNER)
  await callApi('submitLesson', { type, pkId: id, content: HOMEWORK, postRight: 1 })
  const ABOUT_LESSON = 3
  const NEWEST_FIRST = 2
  const listFields = { type: ABOUT_LESSON, resourceId: id, resourceType, order: NEWEST_FIRST }
  const list = await callApi('getHomeworkPostList', listFields)
  expect(list.circlePostVoList?.[0]).toMatchObject({ postContent: HOMEWORK, postResourceVo: { resourceId: id } })
})
