/** Moderators can forbid users to write homework. */

import { beforeEach, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

let db: Database
beforeEach(() => {
  // A new database for each test keeps a blacklisted user from one test out of the next. The
  // helpers read `db` when they are called, so they use the current one.
  db = new Database()
})

/** Blacklists a user, as the user `main`, who is a moderator. */
function blacklist(userId: number) {
  const callApiAsModerator = createApiClient('main', db)
  return callApiAsModerator('addHomeworkBlacklist', { blackUserId: userId, reason: '' })
}

/** Asks the server, as this user, whether they are blacklisted. */
function checkIsBlacklisted(user: SeedUserKey) {
  const callApi = createApiClient(user, db)
  return callApi('writeHomeworkBlacklistCheck')
}

test('a blacklisted user may not write homework, and others still may', async () => {
  await blacklist(getSeedUser(db, 'learner').userId)
  // The two clients are separate but share `db`, which is how the moderator's change becomes
  // visible to the learner.
  expect(await checkIsBlacklisted('learner')).toBe(true)
  expect(await checkIsBlacklisted('customer')).toBe(false)
})

test('moderators can’t blacklist themselves', async () => {
  // `toThrow` with a string passes if the error message contains it.
  await expect(blacklist(getSeedUser(db, 'main').userId)).rejects.toThrow('不能拉黑自己')
  // A rejected call must also leave no entry behind.
  expect(await checkIsBlacklisted('main')).toBe(false)
})

test('only existing users can be blacklisted', async () => {
  const MISSING_USER_ID = 1
  await expect(blacklist(MISSING_USER_ID)).rejects.toThrow('用户不存在')
})

test('users who aren’t moderators can’t blacklist anybody', async () => {
  // The helper `blacklist` calls as the moderator `main`, so this test has to send the request
  // itself. The learner exists and isn't the caller, which leaves the missing role as the reason
  // for the rejection.
  const callApi = createApiClient('customer', db)
  const learnerId = getSeedUser(db, 'learner').userId
  await expect(callApi('addHomeworkBlacklist', { blackUserId: learnerId, reason: '' })).rejects.toThrow(
    '您没有管理权限',
  )
  expect(await checkIsBlacklisted('learner')).toBe(false)
})
