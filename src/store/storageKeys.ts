import { platformStorage, storage } from '@/platform/storage'

/**
 * Which stored values stay on the phone when a login ends.
 *
 * Most values belong to the user, and leave storage with the login. If the server has ended the login, `endSession`
 * sets them aside until the same user logs in again. Keys to which another rule applies are declared here. The files
 * that use them can't do that, because they may not be loaded yet when the login ends.
 */

/**
 * - `expired`: the server has ended the login.
 * - `replaced`: the user has logged in on another phone, or the account has just got its phone number.
 * - `logout`: the user has logged out.
 * - `deleted`: the user has deleted the account.
 */
export type LoginEndReason = 'expired' | 'replaced' | 'logout' | 'deleted'

const ANY_REASON: LoginEndReason[] = ['expired', 'replaced', 'logout', 'deleted']
/** The user didn't want the login to end, and is likely to log in again. */
export const ENDED_BY_SERVER: LoginEndReason[] = ['expired', 'replaced']

interface KeyRule {
  matches(key: string): boolean
  staysAfter: LoginEndReason[]
}
const rules: KeyRule[] = []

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

// Values that stay on the phone, whoever logs in next

/** The user's answer to the privacy terms: 1 or 0. */
export const CONSENT_KEY = declareKey('agreePrivacy', { staysAfter: ['expired', 'logout'] })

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

export function staysAfterLogin(key: string, reason: LoginEndReason): boolean {
  if (platformStorage.ownsKey(key)) return true
  const rule = findRule(key)
  if (rule) return rule.staysAfter.includes(reason)
  return storage.isDraft(key) && ENDED_BY_SERVER.includes(reason)
}

/** Whether the value is set aside for the user if it doesn't stay. */
export const canBeSetAside = (key: string) => findRule(key) === undefined

function findRule(key: string): KeyRule | undefined {
  return rules.find(({ matches }) => matches(key))
}

function declareKey(key: string, { staysAfter }: Pick<KeyRule, 'staysAfter'>): string {
  rules.push({ matches: (candidate) => candidate === key, staysAfter })
  return key
}

function declareKeyPrefix(prefix: string, { staysAfter }: Pick<KeyRule, 'staysAfter'>): string {
  rules.push({ matches: (candidate) => candidate.startsWith(prefix), staysAfter })
  return prefix
}
