/**
 * The tokens with which users identify themselves to the live service. The service issues them itself, except for the
 * login token, which the user has from the app.
 */

import { randomUUID } from 'node:crypto'
import { defineTable, type Database } from '../core/database'
import { throwRejectionWithCode } from '../core/endpoints'
import { HOUR, MINUTE } from '../core/time'
import { findUser, getLoginTokens, type User } from '../core/users'
import type { ServiceCall } from './service'

/**
 * - `ticket`: lets a user enter the live web app once.
 * - `viewer`: authorizes the requests of the live web app.
 * - `handOff`: authorizes the app to report an order in its shop that began in a live room.
 */
type TokenKind = 'ticket' | 'viewer' | 'handOff'

interface IssuedToken {
  kind: TokenKind
  userId: number
  /** Identifies the user's visit, from the entry to a purchase. */
  traceId: string
  expiresAt: number
}

const LIFETIMES_MS: Record<TokenKind, number> = {
  ticket: MINUTE,
  viewer: 12 * HOUR,
  handOff: 2 * HOUR,
}

const getIssuedTokens = defineTable(() => new Map<string, IssuedToken>())

export function issueToken(db: Database, kind: TokenKind, userId: number, traceId: string) {
  const token = randomUUID()
  const expiresAt = db.now() + LIFETIMES_MS[kind]
  getIssuedTokens(db).set(token, { kind, userId, traceId, expiresAt })
  return { token, expiresAt }
}

/** Returns whose token this is. Rejects the request if the token is missing, has expired or is of another kind. */
export function requireToken(db: Database, kind: TokenKind, token: string | undefined): IssuedToken {
  const issuedToken = getIssuedTokens(db).get(token ?? '')
  if (issuedToken?.kind !== kind || issuedToken.expiresAt < db.now()) {
    return throwRejectionWithCode(401, '凭证已失效，请重新进入直播')
  }
  return issuedToken
}

/**
 * Returns whose ticket this is, and deletes it, because it is only valid once. Rejects the request if the ticket is
 * invalid.
 */
export function redeemTicket(db: Database, ticket: string): IssuedToken {
  const issuedToken = requireToken(db, 'ticket', ticket)
  getIssuedTokens(db).delete(ticket)
  return issuedToken
}

/** Returns the user of the live web app who has sent the request. Rejects the request if the token isn't valid. */
export function requireViewer({ db, bearerToken }: ServiceCall<unknown>): { user: User; traceId: string } {
  const { userId, traceId } = requireToken(db, 'viewer', bearerToken)
  const user = findUser(db, userId)! // The users of deleted accounts stay in the database.
  return { user, traceId }
}

/** Returns the user to whom a login token of the app belongs. Rejects the request if there is none. */
export function requireLoggedInUser(db: Database, loginToken: string | undefined): User {
  const userId = getLoginTokens(db).get(loginToken ?? '')
  return findUser(db, userId) ?? throwRejectionWithCode(401, '登录已过期，请重新登录')
}
