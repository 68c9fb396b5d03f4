/** The user who is logged in. Their login is stored on the phone, so that it outlasts the app. */

import { reactive, watch } from 'vue'
import type { UserInfo, LoginResult } from '@/apis/records/account'
import { getSessionBackup, removeSessionBackup, saveSessionBackup } from '@/platform/sessionBackup'
import { storage } from '@/platform/storage'
import {
  canBeSetAside,
  DRAFT_OWNER_KEY,
  ENDED_BY_SERVER,
  HAS_PHONE_KEY,
  OLD_USER_KEY,
  SET_ASIDE_KEY,
  staysAfterLoginEnd,
  TOKEN_KEY,
  USER_KEY,
  type LoginEndReason,
  type SetAsideValues,
} from './storageKeys'

const readSession = () => ({
  /** Authorizes the app's requests. Empty while nobody is logged in. */
  token: storage.get<string>(TOKEN_KEY) || '',
  userinfo: storage.get<UserInfo>(USER_KEY) ?? storage.get<UserInfo>(OLD_USER_KEY) ?? {},
  /** The server's name for "has a phone number": 1 or 0, `undefined` if the app doesn't know. */
  isBindTel: storage.get<number>(HAS_PHONE_KEY),
})

export const session = reactive(readSession())

// The user may log in or out in another tab of the browser.
addEventListener('storage', ({ key }) => {
  const hasClearedStorage = key === null
  if (hasClearedStorage || [TOKEN_KEY, USER_KEY, HAS_PHONE_KEY].includes(key)) Object.assign(session, readSession())
})

export const isLoggedIn = () => session.token !== ''
export const getUserId = () => session.userinfo.userId
/** The server spells the field in two ways. */
export const getUserName = () => String(session.userinfo.nickName || session.userinfo.nickname || '')

/**
 * Calls back when a login ends or is replaced by another. Use it to clear whatever belongs to the user and would still
 * be there for the next one, such as the state of a tab page, which stays open.
 */
export const onLoginEnd = (callback: () => unknown) =>
  watch(
    () => session.token,
    (_, previousToken) => {
      if (previousToken) callback()
    },
  )

/** Whether the user has to be asked for a phone number: the account has none, or the app doesn't know. */
export const lacksPhone = () => !session.isBindTel

export function setBindTel(isBound: boolean) {
  session.isBindTel = isBound ? 1 : 0
  storage.set(HAS_PHONE_KEY, session.isBindTel)
  backUpSession()
}

export function updateUser(fields: UserInfo) {
  session.userinfo = { ...session.userinfo, ...fields }
  storage.set(USER_KEY, session.userinfo)
  backUpSession()
}

/**
 * Begins the session of a user who has just logged in. Returns false if local storage had no room for the
 * login. Then the user probably has to log in again the next time the app starts.
 */
export function startSession({ token, userinfo }: LoginResult): boolean {
  const isOtherUser = session.userinfo.userId !== userinfo?.userId
  session.token = token
  session.userinfo = userinfo ?? {}
  const isStored = storage.set(TOKEN_KEY, token)
  storage.set(USER_KEY, session.userinfo)
  storage.remove(OLD_USER_KEY)
  if (session.userinfo.telephone) {
    setBindTel(true)
  } else if (isOtherUser) {
    // If the response has no phone number, what the app knows about the previous user doesn't apply to this one.
    session.isBindTel = undefined
    storage.remove(HAS_PHONE_KEY)
  }
  backUpSession()
  return isStored
}

/**
 * Ends the login and removes the user's values from storage, except for those that have to stay. If the server has
 * ended the login, the removed values are set aside. `switchToUser` in `services/userSwitch.ts` restores them when the
 * same user logs in again.
 */
export function endSession(reason: LoginEndReason) {
  const userId = getUserId()
  // Stored like a draft, so that it stays exactly as long as the drafts themselves.
  if (userId !== undefined) storage.setDraft(DRAFT_OWNER_KEY, userId)

  const isKept = (key: string) => staysAfterLoginEnd(key, reason)
  const removedValues = readValuesToSetAside(isKept)
  storage.clear({ except: isKept })
  if (userId !== undefined && ENDED_BY_SERVER.includes(reason)) {
    const setAside: SetAsideValues = { owner: userId, records: removedValues }
    storage.set(SET_ASIDE_KEY, setAside)
  }
  removeSessionBackup()
  Object.assign(session, readSession())
}

function readValuesToSetAside(isKept: (key: string) => boolean): Record<string, unknown> {
  const keys = storage.keys().filter((key) => !isKept(key) && canBeSetAside(key))
  return Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
}

// The backup. On iOS, the system may empty the web view's storage while the app is in the background.

function backUpSession() {
  if (session.token) saveSessionBackup(JSON.stringify(session))
}

/**
 * Restores the session from its backup if storage has lost it. Every login is backed up, so if storage has a different
 * token than the backup, that token is outdated.
 */
export function restoreSession() {
  const { token, userinfo, isBindTel } = readBackup()
  if (!token) return
  if (token === session.token) {
    const isFromOlderVersion = !userinfo
    if (isFromOlderVersion) backUpSession()
    return
  }
  storage.set(TOKEN_KEY, token)
  if (userinfo) storage.set(USER_KEY, userinfo)
  if (isBindTel !== undefined) storage.set(HAS_PHONE_KEY, isBindTel)
  Object.assign(session, readSession())
}

/** Older versions of the app backed up the token alone. */
function readBackup(): Partial<typeof session> {
  const backup = getSessionBackup<string | Partial<typeof session>>() ?? {}
  return typeof backup === 'string' ? { token: backup } : backup
}
