/**
 * After users have asked to delete their account, there is a waiting period in which they can cancel the deletion. The
 * endpoints for that are in `server/account`.
 */

import { endpointPaths } from './appEndpoints'
import type { Database } from './database'
import { rejectWithCode } from './endpoints'
import { getUsers, type User } from './users'

const ACCOUNT_DELETED = 202
const DELETION_PENDING = 203
/**
 * These endpoints show when the account will be deleted, and cancel the deletion. They reject deleted accounts by
 * themselves.
 */
const PATHS_DURING_WAITING_PERIOD = ['cancelCalmPage', 'withdrawTheApplication'].map((name) => endpointPaths.get(name))

export const isDeleted = (db: Database, { deletion }: User) => deletion !== undefined && deletion.dueAt <= db.now()

/**
 * Deletes all accounts whose waiting period has ended, and rejects the request if `user` has asked to delete the
 * account. This has to run before each request of a user, because there is no timer that deletes accounts.
 */
export function enforceAccountDeletion(db: Database, user: User | undefined, path: string) {
  for (const account of getUsers(db)) {
    if (isDeleted(db, account)) removePersonalData(account)
  }
  if (!user?.deletion) return
  if (PATHS_DURING_WAITING_PERIOD.includes(path)) return
  if (isDeleted(db, user)) rejectWithCode(ACCOUNT_DELETED, '账号已注销')
  rejectWithCode(DELETION_PENDING, '账号处于注销冷静期')
}

/**
 * The row stays in the database, because posts and orders refer to it. The phone number can be used for a new account.
 */
function removePersonalData(user: User) {
  Object.assign(user, {
    nickName: '已注销用户',
    headImgUrl: '',
    telephone: '',
    openId: undefined,
    unionId: undefined,
    beans: 0,
    coins: 0,
    isVip: false,
  } satisfies Partial<User>)
}
