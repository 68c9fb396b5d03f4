import { endpointPaths } from './appEndpoints'
import type { Database } from './database'
import { rejectWithCode } from './endpoints'
import { getUsers, type User } from './users'

/**
 * When users delete their account, the server keeps it for some more days. In this time, they can cancel the deletion.
 */

const ACCOUNT_DELETED = 202
const DELETION_PENDING = 203
/** These endpoints show when the account will be deleted, and cancel the deletion. */
const ALLOWED_PATHS = ['cancelCalmPage', 'withdrawTheApplication'].map((name) => endpointPaths.get(name))

export const isDeleted = (db: Database, { deletion }: User) => deletion !== undefined && deletion.dueAt <= db.now()

/** Removes the personal data of users whose deletion is due. */
export function deleteDueAccounts(db: Database) {
  for (const user of getUsers(db).all) {
    if (isDeleted(db, user)) removePersonalData(user)
  }
}

/** Rejects nearly all calls of users whose account is deleted, or who have asked to delete it. */
export function assertAccountIsKept(db: Database, caller: User | undefined, path: string) {
  if (!caller?.deletion || ALLOWED_PATHS.includes(path)) return
  if (isDeleted(db, caller)) rejectWithCode(ACCOUNT_DELETED, '账号已注销')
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
  })
}
