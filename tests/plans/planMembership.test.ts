/** The mock server's rules for who can join, see, change, leave and delete a plan. */

import { describe, expect, test } from 'vitest'
import { ALREADY_JOINED_ERROR, LIKE_TYPE, PLAN_BUTTON } from '@/apis/records/plans'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { DUE_PLAN_ID, getSeedCheckInId, PHOTO_PLAN_ID, SHARED_PLAN_ID, UNJOINED_PLAN_ID } from './seedPlans'

// Calls the mock server's endpoints as different users of the seed data, and checks what each of
// them gets back or why the server refuses. The rejection cases are single requests, listed in a
// table with the user who sends them. The last test needs two users whose requests affect each
// other, so both of its clients share one database.
test('the badge of the home tab shows that a new user has no plans', async () => {
  const { haveUserGoal } = await createApiClient('newUser')('getQuickLinkList')
  expect(haveUserGoal).toEqual({ haveGoal: false, goalCount: 0 })
})

describe('rejected requests', () => {
  // The users of the seed data have the same ids in every database.
  const seedDatabase = new Database()
  const CREATOR_ID = getSeedUser(seedDatabase, 'main').userId
  const MEMBER_ID = getSeedUser(seedDatabase, 'unpaidExaminee').userId

  interface RejectionCase {
    title: string
    user: SeedUserKey
    endpoint: EndpointName
    fields: Record<string, unknown>
    /**
     * A case names either the message or the code, and `toMatchObject` compares only the field
     * that is given.
     */
    error: { msg: string } | { code: number }
  }
  test.each<RejectionCase>([
    {
      title: 'joining a plan twice',
      user: 'main',
      endpoint: 'addPlan',
      fields: { planId: SHARED_PLAN_ID },
      error: { code: ALREADY_JOINED_ERROR },
    },
    {
      title: 'likes by users who are not members',
      user: 'main',
      endpoint: 'planUserLogLike',
      fields: { id: getSeedCheckInId(UNJOINED_PLAN_ID), type: LIKE_TYPE.LIKE },
      error: { msg: '您未加入该计划，不支持评论和点赞' },
    },
    {
      title: 'removing the creator of a plan',
      user: 'main',
      endpoint: 'deletePlan',
      fields: { planId: SHARED_PLAN_ID, userCode: CREATOR_ID },
      error: { msg: '不能删除计划创建人' },
    },
    {
      title: 'removing a member, if the user has not created the plan',
      user: 'teamLeader',
      endpoint: 'deletePlan',
      fields: { planId: SHARED_PLAN_ID, userCode: MEMBER_ID },
      error: { msg: '只有创建人可以删除参与者' },
    },
    {
      title: 'changing a plan, if the user has not created it',
      user: 'teamLeader',
      endpoint: 'addOrUpdatePlanInfo',
      fields: { planId: SHARED_PLAN_ID },
      error: { msg: '只有创建人可以编辑计划' },
    },
    {
      title: 'showing a personal plan to others',
      user: 'teamLeader',
      endpoint: 'getPlanDetails',
      fields: { planId: DUE_PLAN_ID },
      error: { msg: '计划不存在' },
    },
  ])('the server rejects $title', async ({ user, endpoint, fields, error }) => {
    // `rejects` also fails the test if the server accepts the request.
    await expect(createApiClient(user)(endpoint, fields)).rejects.toMatchObject(error)
  })
})

// Both users send the same request to `deletePlan`, without a `userCode`. Who sends it decides
// what happens, so the member has to go first: after the creator's request, there is no plan left
// to leave.
test('a member only leaves the plan, whereas the creator deletes it for everybody', async () => {
  /** The app's code for a plan that no longer exists. */
  const PLAN_DELETED_ERROR = 380012
  const db = new Database()
  const callAsCreator = createApiClient('customer', db)
  const callAsMember = createApiClient('main', db)

  // The count is read before the member leaves, so that the test doesn't depend on how many
  // members the seed data has.
  const { peopleNum: countBefore } = await callAsMember('getPlanDetails', { planId: PHOTO_PLAN_ID })
  await callAsMember('deletePlan', { planId: PHOTO_PLAN_ID })
  // The plan still loads for someone who has left. It offers to join again, has one member fewer,
  // and the user's own days are back at 0.
  expect(await callAsMember('getPlanDetails', { planId: PHOTO_PLAN_ID })).toMatchObject({
    planButtonState: PLAN_BUTTON.JOIN,
    peopleNum: countBefore! - 1,
    accomplishDayNum: 0,
  })

  await callAsCreator('deletePlan', { planId: PHOTO_PLAN_ID })
  // The same request by the same user succeeded a moment ago, so this error can only come from the
  // creator's deletion, and not from having left.
  const request = callAsMember('getPlanDetails', { planId: PHOTO_PLAN_ID })
  await expect(request).rejects.toMatchObject({ code: PLAN_DELETED_ERROR })
})
