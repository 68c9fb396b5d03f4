/** Tests whose fan a user becomes on the mock server, and who can see the user's checks. */

import { beforeEach, expect, test } from 'vitest'
import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { USER_WITHOUT_CHECKS } from './seedData'
import { CHECK_FIELDS } from './serverFields'

/** The source of a check that began with a link in a post: see `postLinks.ts`. */
const POST_CARD_SOURCE = '6'

let db: Database
let callAsInvitedUser: ReturnType<typeof createApiClient>
let callAsInviter: ReturnType<typeof createApiClient>

const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId

/** The invited user opens links of two others. The first one is the inviter. */
beforeEach(async () => {
  db = new Database()
  callAsInvitedUser = createApiClient(USER_WITHOUT_CHECKS, db)
  callAsInviter = createApiClient('salesperson', db)
  // `lockFans` makes the caller a fan of the user `recommendId`, unless the caller is somebody's fan already.
  const openLinkOf = (user: SeedUserKey) => callAsInvitedUser('lockFans', { recommendId: getUserId(user) })
  await openLinkOf('salesperson')
  await openLinkOf('main')
})

test('a user is only a fan of the person whose link they opened first', async () => {
  const { fansList } = await callAsInviter('getFansList')
  expect(fansList).toMatchObject([{ userId: getUserId(USER_WITHOUT_CHECKS) }])
  const { nickName } = getSeedUser(db, USER_WITHOUT_CHECKS)
  const callAsMain = createApiClient('main', db)
  const { fansList: otherFans } = await callAsMain('getFansList', { keyword: nickName })
  expect(otherFans).toEqual([])
})

test('a user who is not a team recommender does not see the phone numbers of their fans', async () => {
  // The salesperson doesn't have this role.
  const { fansList } = await callAsInviter('getFansList')
  expect(fansList).toMatchObject([{ telephone: undefined }])
})

const submitCheck = (source: string) =>
  callAsInvitedUser('submitSelfCheck', { ...CHECK_FIELDS, shareId: getUserId('salesperson'), source })

test('a user is listed as invited only after a check by invitation', async () => {
  await submitCheck(POST_CARD_SOURCE)
  expect(await callAsInviter('invitationCheckList')).toEqual([])
  await submitCheck(CHECK_SOURCE.INVITATION)
  expect(await callAsInviter('invitationCheckList')).toMatchObject([{ userId: getUserId(USER_WITHOUT_CHECKS) }])
})

test('the inviter can list the checks by invitation, or all checks of a fan', async () => {
  await submitCheck(POST_CARD_SOURCE)
  const { selfCheckId: invitedCheckId } = await submitCheck(CHECK_SOURCE.INVITATION)
  const fansId = getUserId(USER_WITHOUT_CHECKS)
  const invitedChecks = await callAsInviter('getUserCheckList', { fansId, source: CHECK_SOURCE.INVITATION })
  expect(invitedChecks).toMatchObject([{ id: invitedCheckId }])
  expect(await callAsInviter('getUserCheckList', { fansId })).toHaveLength(2)
})
