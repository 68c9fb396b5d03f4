/** Moderators can forbid users to write homework. */

import { beforeEach, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

let db: Database
beforeEach(() => {
  db = new Database()
})

const blacklist = (userId: number) =>
  createApiClient('main', db)('addHomeworkBlacklist', { blackUserId: userId, reason: '' })

test('a blacklisted user may not write homework, and others still may', async () => {
  await blacklist(getSeedUser(db, 'learner').userId)
  expect(await createApiClient('learner', db)('writeHomeworkBlacklistCheck')).toBe(true)
  expect(await createApiClient('customer', db)('writeHomeworkBlacklistCheck')).toBe(false)
})

test('moderators can’t blacklist themselves', async () => {
  await expect(blacklist(getSeedUser(db, 'main').userId)).rejects.toThrow('不能拉黑自己')
  expect(await createApiClient('main', db)('writeHomeworkBlacklistCheck')).toBe(false)
})

test('only existing users can be blacklisted', async () => {
  await expect(blacklist(1)).rejects.toThrow('用户不存在')
})
