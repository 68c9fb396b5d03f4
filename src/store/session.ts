import { reactive, watch } from 'vue'
import type { UserInfo, LoginResult } from '@/apis/records/account'
import { getTokenBackup, saveTokenBackup } from '@/platform/runtime'
import { runtimeStorage, storage } from '@/platform/storage'

/** The user who is logged in. Only this file may use the storage keys `token`, `userinfo`, `userInfo` and `isBindTel`. */

const readSession = () => ({
  token: storage.get<string>('token') || '',
  // Older versions of the app stored the user under another key.
  userinfo: storage.get<UserInfo>('userinfo') ?? storage.get<UserInfo>('userInfo') ?? {},
  isBindTel: storage.get<number | string>('isBindTel'),
})

export const session = reactive(readSession())

// The user may log in or out in another tab of the browser.
addEventListener('storage', ({ key }) => {
  if (!key || /^(token|userinfo|isBindTel)$/.test(key)) Object.assign(session, readSession())
})

export const isLoggedIn = () => session.token !== ''
export const userId = () => session.userinfo.userId
export const currentUserName = () => String(session.userinfo.nickName || session.userinfo.nickname || '')

/** Calls back when a login ends. For everything that belongs to the user and would still be there for the next one. */
export const onLoginEnd = (callback: () => unknown) =>
  watch(
    () => session.token,
    (_, previousToken) => {
      if (previousToken) callback()
    },
  )

/** Whether the user has to be asked for a phone number: none is bound, or the app doesn't know of any. */
export const lacksPhone = () => !Number(session.isBindTel)
/** Banners, pop-ups and two links on the home page ask unless the flag is exactly the number 1. */
export const lacksPhoneStrictly = () => session.isBindTel !== 1

export function setBindTel(isBound: boolean) {
  session.isBindTel = isBound ? 1 : 0
  storage.set('isBindTel', session.isBindTel)
  backUpSession()
}

export function updateUser(fields: UserInfo) {
  session.userinfo = { ...session.userinfo, ...fields }
  storage.set('userinfo', session.userinfo)
  backUpSession()
}

/**
 * Begins the session of a user who has just logged in. Returns false if the phone had no room to store the login, which is
 * then lost when the app ends.
 */
export function startSession({ token, userinfo }: LoginResult): boolean {
  const isOtherUser = session.userinfo.userId !== userinfo?.userId
  session.token = token
  session.userinfo = userinfo ?? {}
  const isStored = storage.set('token', token)
  storage.set('userinfo', session.userinfo)
  storage.remove('userInfo')
  if (session.userinfo.telephone) {
    setBindTel(true)
  } else if (isOtherUser) {
    session.isBindTel = undefined
    storage.remove('isBindTel')
  }
  backUpSession()
  return isStored
}

/** On iOS the web view's storage may be emptied while the app is in the background. The backup isn't. */
function backUpSession() {
  if (session.token) saveTokenBackup(JSON.stringify(session))
}

/** Restores the session from its backup, if storage has lost it. */
export function restoreSession() {
  const { token, userinfo, isBindTel } = readBackup()
  if (!token) return
  if (token === session.token) {
    // The backup is from an older version of the app, and incomplete.
    if (!userinfo) backUpSession()
    return
  }
  storage.set('token', token)
  if (userinfo) storage.set('userinfo', userinfo)
  if (isBindTel !== undefined) storage.set('isBindTel', isBindTel)
  Object.assign(session, readSession())
}

/** Older versions of the app backed up the token alone. */
function readBackup(): Partial<typeof session> {
  const backup = getTokenBackup<string | Partial<typeof session>>() ?? {}
  return typeof backup === 'string' ? { token: backup } : backup
}

/**
 * - `expired`: the server has ended the login.
 * - `replaced`: the user has logged in on another phone, or the account has just got its phone number.
 * - `logout`: the user has logged out.
 * - `deleted`: the user has deleted the account.
 */
export type LoginEndReason = 'expired' | 'replaced' | 'logout' | 'deleted'

/**
 * What stays on the phone when a login ends: the user's consent to the privacy policy, and what they need to go on after the
 * next login (drafts and, apart from them, all other records).
 */
const keptAfter: Record<LoginEndReason, { consent: boolean; drafts: boolean }> = {
  expired: { consent: true, drafts: true },
  replaced: { consent: false, drafts: true },
  logout: { consent: true, drafts: false },
  deleted: { consent: false, drafts: false },
}

/** Holds the id of the last user, to whom the drafts on the phone belong. */
export const DRAFT_OWNER_KEY = 'draftOwner'
/** The keys of a user's drafts start with this. Guests have drafts, too. */
export const draftKeyPrefix = (ownerId?: number) => `unsent:${ownerId ?? ''}:`
/** Followed by a user's id: the drafts of that user while somebody else is logged in. */
export const OTHER_USERS_DRAFTS_KEY = 'draftsOf'
/** Starts the keys of payments that aren't finished. Each record names its user, so it stays whoever logs in. */
export const PAYMENT_KEY_PREFIX = 'money:'
/** Starts the keys that tell which introductions a user has seen. They contain the user's id. */
const ONBOARDING_KEY_PREFIX = 'zarvic:onboarding:'
/** Who invited the user to the app. */
export const PROMOTER_KEYS = ['promoteId', 'promoteIdTime']

/** Holds all other records of the last user, until the same user logs in again. */
export const PREVIOUS_USER_KEY = 'leftBehind'
export interface PreviousUserRecords {
  owner: number
  records: Record<string, unknown>
}
/** Records that aren't restored: those of the login itself, and the consent. */
const NOT_RESTORED = /^(token|userinfo|userInfo|isBindTel)$|agreePrivacy/

/** Ends the login and removes the user's records from the phone, except for those that have to stay. */
export function endSession(reason: LoginEndReason) {
  const { consent: keepsConsent, drafts: keepsDrafts } = keptAfter[reason]
  const ownerId = userId()
  if (ownerId !== undefined) storage.setDraft(DRAFT_OWNER_KEY, ownerId)

  const isKept = (key: string) => {
    if (isKeptAlways(key)) return true
    if (key.includes('agreePrivacy') && keepsConsent) return true
    const isForNextLogin = storage.isDraft(key) || PROMOTER_KEYS.includes(key) || key === PREVIOUS_USER_KEY
    return isForNextLogin && keepsDrafts
  }

  const restorableKeys = storage.keys().filter((key) => !isKept(key) && !NOT_RESTORED.test(key))
  const records = Object.fromEntries(restorableKeys.map((key) => [key, storage.get(key)]))

  storage.clear(isKept)
  if (keepsDrafts && ownerId !== undefined)
    storage.set(PREVIOUS_USER_KEY, { owner: ownerId, records } satisfies PreviousUserRecords)
  saveTokenBackup('')
  Object.assign(session, readSession())
}

/** Records of the phone itself, unfinished payments, and what names its user in its key. */
const isKeptAlways = (key: string) =>
  runtimeStorage.isOwn(key) ||
  key.includes('iosRecoverPayInfo') ||
  [OTHER_USERS_DRAFTS_KEY, PAYMENT_KEY_PREFIX, ONBOARDING_KEY_PREFIX].some((prefix) => key.startsWith(prefix))
