/**
 * The app opens most web pages with a token of their own instead of the user's login token. So the web page knows who
 * is visiting, but can't send requests as this user.
 */

import { randomUUID } from 'node:crypto'
import { defineTable } from '../core/database'
import { throwRejectionWithCode, RESPONSE_CODE, type Call } from '../core/endpoints'
import { findUser, type User } from '../core/users'

/** The id of the user for whom each token was created. */
const getUserIdByToken = defineTable(() => new Map<string, number>())

export function createWebToken({ db, requireUser }: Call) {
  const token = randomUUID()
  getUserIdByToken(db).set(token, requireUser().userId)
  return { token }
}

/** Returns the user for whom the app has opened the web page. */
export function getVisitor({ db, fields }: Call): User {
  const visitor = findUser(db, getUserIdByToken(db).get(fields.token))
  return visitor ?? throwRejectionWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '登录已过期，请重新进入')
}
