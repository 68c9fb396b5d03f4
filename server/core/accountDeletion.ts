import { endpointPaths } from './appEndpoints'
import type { Database } from './database'
import { rejectWithCode } from './endpoints'
import { users, type User } from './users'

/** Users can delete their account. It is deleted only some days later, and until then the user can cancel the deletion. */

const ACCOUNT_DELETED = 202
const DELETION_PENDING = 203
/** While the deletion is pending, the user can only see when it happens, and cancel it. */
const ALLOWED_PATHS = ['cancelCalmPage', 'withdrawTheApplication'].map((name) => endpointPaths.get(name))

export const isDeleted = (db: Database, { deletion }: User) => deletion !== undefined && deletion.at <= db.now()

/**
 * Runs before every signed call. Deletes all accounts whose time has come. Rejects the call if the caller's account is one of
 * them, or if its deletion is pending.
 */
export function checkAccountDeletion(db: Database, caller: User | undefined, path: string) {
  for (const user of users(db).all) {
    if (isDeleted(db, user)) removePersonalData(user)
  }
  if (!caller?.deletion || ALLOWED_PATHS.includes(path)) return
  if (isDeleted(db, caller)) rejectWithCode(ACCOUNT_DELETED, '账号已注销')
  rejectWithCode(DELETION_PENDING, '账号处于注销冷静期')
}

/** The row stays in the database, because posts and orders refer to it. The phone number can be used for a new account. */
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
