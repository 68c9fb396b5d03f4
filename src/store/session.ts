/** The user who is logged in. The login is stored on the phone, so that it survives a restart of the app. */

import { reactive, watch } from 'vue'
import type { UserInfo, LoginResult } from '@/apis/records/login'
import { getSessionBackup, removeSessionBackup, saveSessionBackup } from '@/platform/sessionBackup'
import { storage } from '@/platform/storage'
import {
  canBeSetAside,
  DRAFT_OWNER_KEY,
  HAS_PHONE_KEY,
  OLD_USER_KEY,
  SERVER_REASONS,
  SET_ASIDE_KEY,
  staysAfterSessionEnd,
  TOKEN_KEY,
  USER_KEY,
  type SessionEndReason,
  type SetAsideValues,
} from './storageKeys'

/** The user as the server has sent them. Some responses contain the name as `nickname`, not `nickName`. */
type StoredUser = UserInfo & { nickname?: string }

/** Earlier versions of the app may have stored the number as a string. */
function readHasPhone(): number | undefined {
  const stored = storage.get<number | string>(HAS_PHONE_KEY)
  return stored === undefined ? undefined : Number(stored)
}

const readSession = () => ({
  /** Authorizes the app's requests. Empty while nobody is logged in. */
  token: storage.get<string>(TOKEN_KEY) || '',
  userinfo: storage.get<StoredUser>(USER_KEY) ?? storage.get<StoredUser>(OLD_USER_KEY) ?? {},
  /** The server's name for "has a phone number": 1 or 0, `undefined` if the app doesn't know. */
  isBindTel: readHasPhone(),
})

export const session = reactive(readSession())

// The user may log in or out in another tab of the browser.
addEventListener('storage', ({ key }) => {
  const hasClearedStorage = key === null
  if (hasClearedStorage || [TOKEN_KEY, USER_KEY, HAS_PHONE_KEY].includes(key)) Object.assign(session, readSession())
})

export const isLoggedIn = () => session.token !== ''
export const getUserId = () => session.userinfo.userId
export const getUserName = () => String(session.userinfo.nickName || session.userinfo.nickname || '')

/**
 * Calls back when a login ends or is replaced by another. Use it to clear whatever belongs to the user and would still
 * be there for the next one, such as the state of a tab page, which stays open.
 */
export const onSessionEnd = (callback: () => unknown) =>
  watch(
    () => session.token,
    (_, previousToken) => {
      if (previousToken) callback()
    },
  )

/** Whether the user has to be asked for a phone number: the account has none, or the app doesn't know. */
export const lacksPhoneNumber = () => !session.isBindTel

export function setHasPhone(hasPhone: boolean) {
  storeHasPhone(hasPhone ? 1 : 0)
  backUpSession()
}

function storeHasPhone(value: typeof session.isBindTel) {
  session.isBindTel = value
  if (value === undefined) storage.remove(HAS_PHONE_KEY)
  else storage.set(HAS_PHONE_KEY, value)
}

export function updateUser(fields: UserInfo) {
  session.userinfo = { ...session.userinfo, ...fields }
  storage.set(USER_KEY, session.userinfo)
  backUpSession()
}

/**
 * Begins the session of a user who has just logged in. Returns false if local storage had no room for the login. The
 * user then probably has to log in again the next time the app starts.
 */
export function startSession({ token, userinfo }: LoginResult): boolean {
  const isOtherUser = session.userinfo.userId !== userinfo?.userId
  session.token = token
  session.userinfo = userinfo ?? {}
  const isStored = storage.set(TOKEN_KEY, token)
  storage.set(USER_KEY, session.userinfo)
  storage.remove(OLD_USER_KEY)
  if (session.userinfo.telephone) storeHasPhone(1)
  else if (isOtherUser) storeHasPhone(undefined) // the stored value is about the previous user
  backUpSession()
  return isStored
}

/**
 * Ends the login and removes the user's values from storage, except for those that have to stay. If the server has
 * ended the login, the removed values are set aside. `switchToUser` in `services/userSwitch.ts` restores them when the
 * same user logs in again.
 */
export function endSession(reason: SessionEndReason) {
  const userId = getUserId()
  // Stored like a draft, so that it stays exactly as long as the drafts themselves.
  if (userId !== undefined) storage.setDraft(DRAFT_OWNER_KEY, userId)

  const isKept = (key: string) => staysAfterSessionEnd(key, reason)
  const valuesToSetAside = readValuesToSetAside(isKept) // before they are removed
  storage.clear({ except: isKept })
  if (userId !== undefined && SERVER_REASONS.includes(reason)) {
    const setAside: SetAsideValues = { owner: userId, records: valuesToSetAside }
    storage.set(SET_ASIDE_KEY, setAside)
  }
  removeSessionBackup()
  Object.assign(session, readSession())
}

function readValuesToSetAside(isKept: (key: string) => boolean): Record<string, unknown> {
  const keys = storage.keys().filter((key) => !isKept(key) && canBeSetAside(key))
  return Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
}

/** Saves a copy of the session outside the web view's storage, which iOS may empty. `readBackup` reads the copy. */
function backUpSession() {
  if (session.token) saveSessionBackup(session)
}

/**
 * Restores the session from its backup if storage has lost it, or has an older one. Every login is backed up, so if the
 * two tokens differ, the backup has the newer one.
 */
export function restoreSession() {
  const { token, userinfo, isBindTel } = readBackup()
  if (!token) return
  if (token === session.token) {
    const isFromOlderVersion = !userinfo // see `readBackup`
    if (isFromOlderVersion) backUpSession()
    return
  }
  storage.set(TOKEN_KEY, token)
  if (userinfo) {
    storage.set(USER_KEY, userinfo)
    storeHasPhone(isBindTel)
  }
  Object.assign(session, readSession())
}

/** Reads the backup of the session. Older versions of the app backed up the token alone, as plain text. */
function readBackup(): Partial<typeof session> {
  const backup = getSessionBackup<string | Partial<typeof session>>() ?? {}
  return typeof backup === 'string' ? { token: backup } : backup
}
