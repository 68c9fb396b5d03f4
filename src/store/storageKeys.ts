/**
 * What happens to the values in storage when a login ends. There are three cases:
 * - A value stays if its rule below says so. Drafts stay if the server has ended the login.
 * - If the server has ended the login, `endSession` sets aside all values without a rule. They return if the same user
 *   is the next to log in.
 * - All others are deleted.
 *
 * The rules are declared here, and not in the files that use the keys, because those may not be loaded yet.
 */

import { platformStorage, storage } from '@/platform/storage'

/**
 * - `expired`: the server no longer accepts the login.
 * - `replaced`: the server requires a new login, because the user has logged in on another phone or because the account
 *   has just got its phone number.
 * - `logout`: the user has logged out.
 * - `deleted`: the user has deleted the account.
 */
export type SessionEndReason = 'expired' | 'replaced' | 'logout' | 'deleted'

const ALL_REASONS: SessionEndReason[] = ['expired', 'replaced', 'logout', 'deleted']

/** The reasons for which the server ends a login. The user will probably log in again. */
export const SERVER_REASONS: SessionEndReason[] = ['expired', 'replaced']

interface StayOptions {
  /** The reasons after which the value stays. After all others it is deleted, and never set aside. */
  staysAfter: SessionEndReason[]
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

/**
 * The id of the promoter, whose shared link the user has opened. If somebody else logs in next, `clearPromoter` removes
 * it.
 */
export const PROMOTER_KEY = declareKey('promoteId', { staysAfter: SERVER_REASONS })

/** When the user opened that link. */
export const PROMOTED_AT_KEY = declareKey('promoteIdTime', { staysAfter: SERVER_REASONS })

/** The values that `endSession` has set aside for the last user. The next login restores or deletes them. */
export const SET_ASIDE_KEY = declareKey('leftBehind', { staysAfter: SERVER_REASONS })

/** The names of these fields can't change, because phones have stored them. */
export interface SetAsideValues {
  /** Id of the user to whom the values belong. */
  owner: number
  /** The values by their keys. */
  records: Record<string, unknown>
}

/**
 * The user's answer to the privacy terms: 1 or 0. After a login that was replaced or an account that was deleted, the
 * login page asks again, unless Android remembers the consent.
 */
export const CONSENT_KEY = declareKey('agreePrivacy', { staysAfter: ['expired', 'logout'] })

// Values that stay on the phone, whoever logs in next

/** Followed by a user's id: the drafts of that user while somebody else is logged in. */
export const HIDDEN_DRAFTS_KEY_PREFIX = declareKeyPrefix('draftsOf', { staysAfter: ALL_REASONS })

/** Followed by a user's id: payments to Apple for which the server hasn't credited the coins yet. */
export const APPLE_PAYMENTS_KEY_PREFIX = declareKeyPrefix('iosRecoverPayInfo', { staysAfter: ALL_REASONS })

/** Followed by a name: lists of payments and orders that aren't finished. Each entry names its user. */
export const PAYMENT_KEY_PREFIX = declareKeyPrefix('money:', { staysAfter: ALL_REASONS })

/** Followed by the ids of a class and a student: whether the student has seen the introduction. */
export const ONBOARDING_KEY_PREFIX = declareKeyPrefix('zarvic:onboarding:', { staysAfter: ALL_REASONS })

// Drafts need no rule: `storage.setDraft` marks them, and `staysAfterSessionEnd` checks for the mark.

/** Id of the last user, to whom the drafts on the phone belong. */
export const DRAFT_OWNER_KEY = 'draftOwner'

/** Starts the keys of a user's drafts. Guests have drafts, too. */
export const getDraftKeyPrefix = (ownerId?: number) => `unsent:${ownerId ?? ''}:`

/** Whether the value stays in storage when a login ends for this reason. */
export function staysAfterSessionEnd(key: string, reason: SessionEndReason): boolean {
  const belongsToPhone = platformStorage.ownsKey(key) // and not to the user
  if (belongsToPhone) return true
  const rule = findRule(key)
  if (rule) return rule.staysAfter.includes(reason)
  return storage.isDraft(key) && SERVER_REASONS.includes(reason)
}

/** Whether the value is set aside for the user if it doesn't stay. */
export const canBeSetAside = (key: string) => findRule(key) === undefined

function findRule(key: string): KeyRule | undefined {
  return rules.find(({ matches }) => matches(key))
}
