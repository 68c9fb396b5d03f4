/**
 * After users have asked to delete their account, there is a cooling-off period in which they can cancel the deletion.
 * The endpoints for this are in `server/account`.
 */

import { endpointPaths, type EndpointName } from './appEndpoints'
import type { Database } from './database'
import { throwRejectionWithCode } from './endpoints'
import { getUsers, type User } from './users'

const ACCOUNT_DELETED = 202
const DELETION_PENDING = 203

/**
 * Users can still call these endpoints during the cooling-off period. The endpoints themselves reject deleted accounts.
 */
const ENDPOINTS_DURING_COOLING_OFF: EndpointName[] = [
  'cancelCalmPage', // Shows when the account will be deleted.
  'withdrawTheApplication', // Cancels the deletion.
]

export const isDeleted = (db: Database, { deletion }: User) => deletion !== undefined && deletion.dueAt <= db.now()

/**
 * Deletes all accounts whose cooling-off period has ended. This runs before each request, because there is no timer for
 * it.
 */
export function deleteDueAccounts(db: Database) {
  for (const user of getUsers(db)) {
    if (isDeleted(db, user)) removePersonalData(user)
  }
}

/** Rejects the request to `path` if its user has asked to delete the account. */
export function rejectDuringDeletion(db: Database, user: User | undefined, path: string) {
  if (!user?.deletion) return
  if (ENDPOINTS_DURING_COOLING_OFF.some((name) => endpointPaths.get(name) === path)) return
  if (isDeleted(db, user)) throwRejectionWithCode(ACCOUNT_DELETED, '账号已注销')
  throwRejectionWithCode(DELETION_PENDING, '账号处于注销冷静期')
}

/**
 * Removes what identifies the user. The row stays in the database, because posts and orders refer to it. Afterwards,
 * the phone number can be used for a new account.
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
