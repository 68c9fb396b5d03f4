/** Tests how the mock server unlocks the lessons of training camps. The lessons of a camp are grouped into stages. */

import { describe, expect, test } from 'vitest'
import { CAMP_ERROR, UNLOCK_REQUIREMENT } from '@/apis/records/camps'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

type ApiClient = ReturnType<typeof createApiClient>

const CAMP_ID = 1
const CLOSED_CAMP_ID = 3

/** The lessons of the first stage, in their order. Users have to pass a quiz to unlock the second one. */
const FIRST_STAGE = { id: 11, firstLesson: 7001, quizLesson: 7002, lastLesson: 7003 }
const SECOND_STAGE = { id: 12, firstLesson: 7004, withdrawnLesson: 7006 }

/** The lessons of both stages, without the withdrawn one. */
const LESSON_COUNT = 6

// These two users haven't studied any lesson of the camp yet.
const BEGINNER = 'learner'
const OTHER_BEGINNER = 'salesperson'

/** A user who has finished the first stage, and needs the help of one more friend for the second one. */
const INVITER = 'teamLeader'

/** A user who has already helped the inviter. */
const EARLIER_FRIEND = 'customer'
const NEW_FRIEND = 'salesperson'

const createHomework = (lessonId: number) => ({
  type: 'zarvic',
  pkId: lessonId,
  content: '照着做了三天，家里安静多了，继续坚持。', // Long enough for homework.
  postRight: 1, // The homework also appears in the learning circle.
})

/** Asks the server what the user has to do to unlock a lesson. Returns one of `UNLOCK_REQUIREMENT`. */
async function getUnlockRequirement(callApi: ApiClient, courseId: number, stageId = FIRST_STAGE.id) {
  const response = await callApi('judgeZarvicTrainingClickCourse', { trainingId: CAMP_ID, stageId, courseId })
  return response.value
}

describe('unlocking', () => {
  test('a user who finishes a lesson can take the quiz for the next one, but other users cannot', async () => {
    const db = new Database()
    const callApi = createApiClient(BEGINNER, db)
    expect(await getUnlockRequirement(callApi, FIRST_STAGE.quizLesson)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)
    await callApi('completeCampLesson', { courseId: FIRST_STAGE.firstLesson })
    expect(await getUnlockRequirement(callApi, FIRST_STAGE.quizLesson)).toBe(UNLOCK_REQUIREMENT.QUIZ)

    const callApiAsOtherUser = createApiClient(OTHER_BEGINNER, db)
    expect(await getUnlockRequirement(callApiAsOtherUser, FIRST_STAGE.quizLesson)).toBe(
      UNLOCK_REQUIREMENT.PREVIOUS_LESSONS,
    )
  })

  test('a passed quiz unlocks its lesson, which has to be finished before the next one', async () => {
    const callApi = createApiClient(BEGINNER)
    await callApi('completeCampLesson', { courseId: FIRST_STAGE.firstLesson })
    await callApi('zarvicSubmitAnswer', { courseId: FIRST_STAGE.quizLesson, trainingId: CAMP_ID })
    expect(await getUnlockRequirement(callApi, FIRST_STAGE.quizLesson)).toBe(UNLOCK_REQUIREMENT.NONE)
    expect(await getUnlockRequirement(callApi, FIRST_STAGE.lastLesson)).toBe(UNLOCK_REQUIREMENT.PREVIOUS_LESSONS)

    await callApi('completeCampLesson', { courseId: FIRST_STAGE.quizLesson })
    expect(await getUnlockRequirement(callApi, FIRST_STAGE.lastLesson)).toBe(UNLOCK_REQUIREMENT.NONE)
  })
})

describe('the list of lessons', () => {
  test('the user earns ten points with each finished lesson', async () => {
    const callApi = createApiClient(BEGINNER)
    const getPoints = async () => (await callApi('getZarvicCourseList', { trainingId: CAMP_ID })).integral
    expect(await getPoints()).toBe(0)
    await callApi('completeCampLesson', { courseId: FIRST_STAGE.firstLesson })
    expect(await getPoints()).toBe(10)
    await callApi('zarvicSubmitAnswer', { courseId: FIRST_STAGE.quizLesson, trainingId: CAMP_ID })
    await callApi('completeCampLesson', { courseId: FIRST_STAGE.quizLesson })
    expect(await getPoints()).toBe(20)
  })

  test('the number of lessons in a camp does not include the withdrawn one', async () => {
    const callApi = createApiClient(BEGINNER)
    const camp = await callApi('getZarvicCourseList', { trainingId: CAMP_ID })
    const lessonIds = camp.stageBeanList!.flatMap(({ courseBeanList }) => courseBeanList!.map((row) => row.courseId))
    expect(lessonIds).not.toContain(SECOND_STAGE.withdrawnLesson)
    expect(camp.total).toBe(LESSON_COUNT)
    expect(lessonIds).toHaveLength(LESSON_COUNT)
  })
})

describe('invitations', () => {
  /** Opens the link to the camp that the inviter has shared. With a `stageId`, the link is an invitation. */
  function openSharedLink(db: Database, visitor: SeedUserKey | 'guest', query: { stageId?: number }) {
    const shareId = getSeedUser(db, INVITER).userId
    const SHARER_HAS_PHONE = 1
    const callApi = createApiClient(visitor, db)
    return callApi('getZarvicCourseList', { trainingId: CAMP_ID, shareId, shareState: SHARER_HAS_PHONE, ...query })
  }
  /** Asks the server what the inviter has to do to unlock the second stage. */
  const getUnlockRequirementOfInviter = (db: Database) =>
    getUnlockRequirement(createApiClient(INVITER, db), SECOND_STAGE.firstLesson, SECOND_STAGE.id)

  /** Returns how many more friends the inviter needs. The app shows this number. */
  async function getMissingFriendCount(db: Database) {
    const callApi = createApiClient(INVITER, db)
    const stageFields = { trainingId: CAMP_ID, stageId: SECOND_STAGE.id }
    const stage = await callApi('getZarvicTrainingShareStageInfo', stageFields)
    return stage.surplusShareCount
  }

  const INVITATION = { stageId: SECOND_STAGE.id }

  test.each([
    { title: 'an invitation that the inviter opens', visitor: INVITER, query: INVITATION },
    { title: 'an invitation that a guest opens', visitor: 'guest', query: INVITATION },
    { title: 'a second visit of the friend who has already helped', visitor: EARLIER_FRIEND, query: INVITATION },
    { title: 'a link without a stage', visitor: NEW_FRIEND, query: {} },
  ] as const)('$title does not help to unlock the second stage', async ({ visitor, query }) => {
    const db = new Database()
    await openSharedLink(db, visitor, query)
    expect(await getUnlockRequirementOfInviter(db)).toBe(UNLOCK_REQUIREMENT.INVITE)
    expect(await getMissingFriendCount(db)).toBe(1)
  })

  test('an invitation that another friend opens unlocks the second stage', async () => {
    const db = new Database()
    await openSharedLink(db, NEW_FRIEND, INVITATION)
    expect(await getUnlockRequirementOfInviter(db)).toBe(UNLOCK_REQUIREMENT.NONE)
  })
})

describe('access', () => {
  test.each([
    ['zarvicCourseDetail', { courseId: FIRST_STAGE.quizLesson }],
    ['audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id: FIRST_STAGE.quizLesson }],
    ['completeCampLesson', { courseId: FIRST_STAGE.quizLesson }],
    ['zarvicSubmitAnswer', { courseId: FIRST_STAGE.quizLesson, trainingId: CAMP_ID }],
    ['submitLesson', createHomework(FIRST_STAGE.quizLesson)],
  ] as const)('the endpoint %s rejects a locked lesson', async (endpoint, fields) => {
    const callApi = createApiClient(BEGINNER)
    await expect(callApi(endpoint, fields)).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
  })

  test('a closed camp is rejected with its own code', async () => {
    const callApi = createApiClient(BEGINNER)
    await expect(callApi('getZarvicCourseList', { trainingId: CLOSED_CAMP_ID })).rejects.toMatchObject({
      code: CAMP_ERROR.CLOSED,
    })
  })

  test('a withdrawn lesson is rejected with its own code', async () => {
    const callApi = createApiClient(BEGINNER)
    const rejection = { code: CAMP_ERROR.LESSON_CHANGED }
    const fields = { stageId: SECOND_STAGE.id, courseId: SECOND_STAGE.withdrawnLesson }
    await expect(callApi('judgeZarvicTrainingClickCourse', fields)).rejects.toMatchObject(rejection)
    await expect(callApi('submitLesson', createHomework(SECOND_STAGE.withdrawnLesson))).rejects.toMatchObject(rejection)
  })
})

test('the player goes on to the next lesson, but not into a locked stage', async () => {
  const NO_LESSON = -1
  const callApi = createApiClient(INVITER)
  const getNeighbors = (id: number) => callApi('audioPlayNext', { type: ITEM_TYPE.CAMP_LESSON, id })
  // The server calls the previous lesson `lastOne`.
  expect(await getNeighbors(FIRST_STAGE.quizLesson)).toMatchObject({
    lastOne: FIRST_STAGE.firstLesson,
    nextOne: FIRST_STAGE.lastLesson,
  })
  expect(await getNeighbors(FIRST_STAGE.lastLesson)).toMatchObject({ nextOne: NO_LESSON })
})
