/** Tests whose fan a user becomes on the mock server, and who can see the user's checks. */

import { beforeEach, expect, test } from 'vitest'
import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { USER_WITHOUT_CHECKS } from './seedData'
import { CHECK_FIELDS } from './serverFields'

/** The user has come to the check by a card in a post. */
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
  const openLinkOf = (user: SeedUserKey) => callAsInvitedUser('lockFans', { recommendId: getUserId(user) })
  await openLinkOf('salesperson')
  await openLinkOf('main')
})

test('a user is only a fan of the person whose link they opened first', async () => {
  const { fansList } = await callAsInviter('getFansList')
  expect(fansList).toMatchObject([{ userId: getUserId(USER_WITHOUT_CHECKS) }])
  const { nickName } = getSeedUser(db, USER_WITHOUT_CHECKS)
  const otherFans = await createApiClient('main', db)('getFansList', { keyword: nickName })
  expect(otherFans.fansList).toEqual([])
})

test('a user who is not a team recommender does not see the phone numbers of their fans', async () => {
  const { fansList } = await callAsInviter('getFansList')
  expect(fansList).toMatchObject([{ telephone: undefined }])
})

test('a user is listed as invited only after a check by invitation', async () => {
  const submitCheck = (source: string) =>
    callAsInvitedUser('submitSelfCheck', { ...CHECK_FIELDS, shareId: getUserId('salesperson'), source })
  await submitCheck(POST_CARD_SOURCE)
  expect(await callAsInviter('invitationCheckList')).toEqual([])

  const { selfCheckId } = await submitCheck(CHECK_SOURCE.INVITATION)
  const userId = getUserId(USER_WITHOUT_CHECKS)
  expect(await callAsInviter('invitationCheckList')).toMatchObject([{ userId }])
  const invitedChecks = await callAsInviter('getUserCheckList', { fansId: userId, source: CHECK_SOURCE.INVITATION })
  expect(invitedChecks).toMatchObject([{ id: selfCheckId }])
  // Without the source, the list contains all checks of the fan.
  expect(await callAsInviter('getUserCheckList', { fansId: userId })).toHaveLength(2)
})
