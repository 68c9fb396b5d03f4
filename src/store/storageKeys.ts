/**
 * Which stored values stay on the phone when a login ends.
 *
 * Most values belong to the user, and leave storage with the login. If the server has ended the login, `endSession`
 * sets them aside until the same user logs in again. Keys to which another rule applies are declared here, and not in
 * the files that use them, because those may not be loaded yet when the login ends.
 */

import { platformStorage, storage } from '@/platform/storage'

/**
 * - `expired`: the server no longer accepts the login.
 * - `replaced`: the server requires a new login, because the user has logged in on another phone or because the account
 *   has just got its phone number.
 * - `logout`: the user has logged out.
 * - `deleted`: the user has deleted the account.
 */
export type LoginEndReason = 'expired' | 'replaced' | 'logout' | 'deleted'

const ANY_REASON: LoginEndReason[] = ['expired', 'replaced', 'logout', 'deleted']
/** The server has ended the login, not the user, who is likely to log in again. */
export const ENDED_BY_SERVER: LoginEndReason[] = ['expired', 'replaced']

interface StayOptions {
  /** The value stays if the login has ended for one of these reasons. Otherwise it is deleted, and never set aside. */
  staysAfter: LoginEndReason[]
}
interface KeyRule extends StayOptions {
  matches(key: string): boolean
}
const rules: KeyRule[] = []

/** Adds a rule for this key, and returns the key. */
function declareKey(key: string, { staysAfter }: StayOptions): string {
  rules.push({ matches: (candidate) => candidate === key, staysAfter })
  return key
}

/** Adds a rule for all keys that begin with this prefix, and returns the prefix. */
function declareKeyPrefix(prefix: string, { staysAfter }: StayOptions): string {
  rules.push({ matches: (candidate) => candidate.startsWith(prefix), staysAfter })
  return prefix
}

// The login itself, which only `session.ts` uses

export const TOKEN_KEY = declareKey('token', { staysAfter: [] })
export const USER_KEY = declareKey('userinfo', { staysAfter: [] })
/** Older versions of the app stored the user under this key. */
export const OLD_USER_KEY = declareKey('userInfo', { staysAfter: [] })
export const HAS_PHONE_KEY = declareKey('isBindTel', { staysAfter: [] })

// Values that the user finds again after the next login

/** Who invited the user to the app, and since when that is known. */
export const PROMOTER_KEY = declareKey('promoteId', { staysAfter: ENDED_BY_SERVER })
export const PROMOTED_AT_KEY = declareKey('promoteIdTime', { staysAfter: ENDED_BY_SERVER })

/** The values that `endSession` has set aside for the last user. */
export const SET_ASIDE_KEY = declareKey('leftBehind', { staysAfter: ENDED_BY_SERVER })
export interface SetAsideValues {
  /** Id of the user to whom the values belong. */
  owner: number
  records: Record<string, unknown>
}

// The consent, which survives an expired login and a log-out

/** The user's answer to the privacy terms: 1 or 0. */
export const CONSENT_KEY = declareKey('agreePrivacy', { staysAfter: ['expired', 'logout'] })

// Values that stay on the phone, whoever logs in next

/** Followed by a user's id: the drafts of that user while somebody else is logged in. */
export const HIDDEN_DRAFTS_KEY_PREFIX = declareKeyPrefix('draftsOf', { staysAfter: ANY_REASON })

/** Followed by a user's id: payments to Apple for which the server hasn't credited the coins yet. */
export const APPLE_PAYMENTS_KEY_PREFIX = declareKeyPrefix('iosRecoverPayInfo', { staysAfter: ANY_REASON })

/** Followed by a name: lists of payments and orders that aren't finished. Each entry names its user. */
export const PAYMENT_KEY_PREFIX = declareKeyPrefix('money:', { staysAfter: ANY_REASON })

/** Followed by the ids of a class and a student: whether the student has seen the introduction. */
export const ONBOARDING_KEY_PREFIX = declareKeyPrefix('zarvic:onboarding:', { staysAfter: ANY_REASON })

// Drafts, which `storage.setDraft` marks as such

/** Id of the last user, to whom the drafts on the phone belong. */
export const DRAFT_OWNER_KEY = 'draftOwner'
/** Starts the keys of a user's drafts. Guests have drafts, too. */
export const getDraftKeyPrefix = (ownerId?: number) => `unsent:${ownerId ?? ''}:`

export function staysAfterLoginEnd(key: string, reason: LoginEndReason): boolean {
  const belongsToPhone = platformStorage.ownsKey(key)
  if (belongsToPhone) return true
  const rule = findRule(key)
  if (rule) return rule.staysAfter.includes(reason)
  return storage.isDraft(key) && ENDED_BY_SERVER.includes(reason)
}

/** Whether the value is set aside for the user if it doesn't stay. */
export const canBeSetAside = (key: string) => findRule(key) === undefined

function findRule(key: string): KeyRule | undefined {
  return rules.find(({ matches }) => matches(key))
}
