/**
 * Several people may share a phone, for example a family. When the server ends a login, the user's drafts and other
 * values stay on the phone. They are restored when the same user logs in again, and hidden from everybody else:
 *
 * - Drafts wait as "hidden drafts" until their owner logs in, whoever uses the phone in the meantime.
 * - `endSession` sets most other values aside. They are only kept for the next login. If somebody else logs in, they
 *   are deleted.
 */

import { closePagesBelowTop } from '@/navigation'
import { storage } from '@/platform/storage'
import { getLastSessionEnd } from '@/store/lastSessionEnd'
import { setPreviousAccountId } from '@/store/previousAccount'
import { endSession, getUserId } from '@/store/session'
import {
  DRAFT_OWNER_KEY,
  getDraftKeyPrefix,
  HIDDEN_DRAFTS_KEY_PREFIX,
  SET_ASIDE_KEY,
  type SetAsideValues,
} from '@/store/storageKeys'
import { clearPromoter, keepPromoterForNewAccount } from './promotion'
import type { StoredDraft } from './storedDrafts'

/**
 * The keys of values that describe an account: the server's record of the user, whether the user is a reviewer, and
 * whether the user has signed in to a campaign today.
 */
const ACCOUNT_KEYS = ['userInfos', 'isReviewer', 'signStatus']

/** Guests have no id. Their drafts are stored without one. */
const GUEST_ID = undefined

/**
 * Prepares the phone for the user who logs in. Call this before the new session starts: pages that are closed here save
 * their drafts, which must not end up with the new user.
 *
 * `isSamePerson` means that the user only changes to another account of their own. Then all pages stay open, and the
 * drafts of both accounts are merged. `newUserId` is `undefined` if the server hasn't sent the id.
 */
export function switchToUser(newUserId: number | undefined, { isSamePerson = false } = {}) {
  // A login may still be stored, for example after the user has canceled the deletion of the account. It ends as if it
  // had expired, so that its drafts are kept.
  if (getUserId() !== undefined && getUserId() !== newUserId) endSession('expired')

  // `endSession` has stored whose drafts are on the phone, now or when the last login ended.
  const lastUserId = storage.get<number>(DRAFT_OWNER_KEY)
  storage.remove(DRAFT_OWNER_KEY)
  const isOtherAccount = lastUserId !== undefined && lastUserId !== newUserId

  if (isOtherAccount && isSamePerson) {
    moveToNewAccount(lastUserId, newUserId)
  } else {
    setPreviousAccountId(undefined)
    if (isOtherAccount) {
      const lastSessionEnd = getLastSessionEnd()
      closePagesBelowTop(lastSessionEnd.pages) // They were open when the login ended, and show the last user's data.
      hideDrafts(lastUserId)
      clearPromoter(lastSessionEnd.endedAt)
    }
    restoreSetAsideValues(newUserId)
    restoreHiddenDrafts(newUserId)
  }
  // What a guest has written belongs to the user who then logs in, usually to send it.
  if (newUserId !== undefined) mergeDrafts(GUEST_ID, newUserId)
}

function moveToNewAccount(oldUserId: number, newUserId: number | undefined) {
  setPreviousAccountId(oldUserId)
  // The open pages still need the values of the old account, except for those that describe the account itself.
  restoreSetAsideValues(oldUserId, ACCOUNT_KEYS)
  // The user may have left drafts on this phone under the new account before.
  restoreHiddenDrafts(newUserId)
  mergeDrafts(oldUserId, newUserId)
  keepPromoterForNewAccount(oldUserId)
}

/** Moves all drafts into one value, where no page finds them. */
function hideDrafts(ownerId: number) {
  const keys = storage.getDraftKeys()
  const drafts = Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
  keys.forEach((key) => storage.remove(key)) // first, since the storage may have no room for two copies
  if (keys.length) storage.set(HIDDEN_DRAFTS_KEY_PREFIX + ownerId, drafts)
}

function restoreHiddenDrafts(ownerId: number | undefined) {
  const drafts = storage.get<Record<string, unknown>>(HIDDEN_DRAFTS_KEY_PREFIX + ownerId) ?? {}
  storage.remove(HIDDEN_DRAFTS_KEY_PREFIX + ownerId)
  for (const [key, draft] of Object.entries(drafts)) storage.setDraft(key, draft)
}

/**
 * Restores the values that `endSession` has set aside if they belong to `ownerId`, and deletes them otherwise. The
 * pages that are still open need them. Values that were stored since then stay as they are.
 */
function restoreSetAsideValues(ownerId: number | undefined, excludedKeys: string[] = []) {
  const setAside = storage.get<SetAsideValues>(SET_ASIDE_KEY)
  storage.remove(SET_ASIDE_KEY)
  if (!setAside || setAside.owner !== ownerId) return
  const skippedKeys = [...storage.keys(), ...excludedKeys]
  for (const [key, value] of Object.entries(setAside.records)) {
    if (!skippedKeys.includes(key)) storage.set(key, value)
  }
}

/**
 * Gives the drafts of one account, or those of a guest, to another account. If both have a draft for the same form, the
 * page shows the moved one, which the user has written last. The content of the other one is stored with it as
 * `otherDraft`, so that the page can offer it.
 */
function mergeDrafts(fromUserId: number | undefined, toUserId: number | undefined) {
  const allKeys = storage.getDraftKeys()
  const oldPrefix = getDraftKeyPrefix(fromUserId)
  const oldKeys = allKeys.filter((key) => key.startsWith(oldPrefix))
  for (const oldKey of oldKeys) {
    const newKey = getDraftKeyPrefix(toUserId) + oldKey.slice(oldPrefix.length)
    const draft = storage.get<StoredDraft>(oldKey)
    const otherContent = allKeys.includes(newKey) ? storage.get<StoredDraft>(newKey)?.value : undefined
    storage.setDraft(newKey, otherContent === undefined ? draft : { ...draft, otherDraft: otherContent })
    storage.remove(oldKey)
  }
}

/**
 * Ends the login because the user has logged out or deleted the account. Unlike after an expired login, nothing is kept
 * for a return of the user, and the next user has no promoter yet.
 */
export function endLogin(reason: 'logout' | 'deleted') {
  endSession(reason)
  clearPromoter(Date.now())
}
