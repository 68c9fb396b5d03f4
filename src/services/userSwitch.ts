import { closePagesBelow } from '@/navigation'
import { storage } from '@/platform/storage'
import { lastLoginEnd, setPreviousAccountId } from '@/store/lastLogin'
import {
  DRAFT_OWNER_KEY,
  draftKeyPrefix,
  endSession,
  OTHER_USERS_DRAFTS_KEY,
  PREVIOUS_USER_KEY,
  userId,
  type PreviousUserRecords,
} from '@/store/session'
import { clearPromoter, followPromoterAgain } from './promotion'

/**
 * Several people may share a phone, for example a family. When the server ends a login, the user's drafts and other records
 * stay on the phone. They are restored when the same user logs in again, and hidden from everybody else.
 */

/** Records that describe an account: its profile, its rights, and whether it has signed in today. */
const ACCOUNT_KEYS = ['userInfos', 'isReviewer', 'signStatus']

/**
 * Prepares the phone for the user who logs in. Call this before the new session starts: pages that are closed here save their
 * drafts, which must not end up with the new user.
 *
 * `isSamePerson` means that the user only changes to another account of their own. Then all pages stay open, and the drafts
 * of both accounts are merged.
 */
export function switchToUser(newUserId?: number, isSamePerson = false) {
  // A login may still be stored, for example after the user has cancelled the deletion of the account.
  if (userId() !== undefined && userId() !== newUserId) endSession('expired')

  const lastUserId = storage.get<number>(DRAFT_OWNER_KEY)
  storage.remove(DRAFT_OWNER_KEY)
  const isOtherAccount = lastUserId !== undefined && lastUserId !== newUserId

  if (isOtherAccount && isSamePerson) {
    setPreviousAccountId(lastUserId)
    restoreRecords(lastUserId, ACCOUNT_KEYS)
    restoreDrafts(newUserId)
    mergeDrafts(lastUserId, newUserId)
    followPromoterAgain(lastUserId)
    return
  }

  setPreviousAccountId(undefined)
  if (isOtherAccount) {
    closePagesBelow(lastLoginEnd.pages)
    hideDrafts(lastUserId)
    clearPromoter(lastLoginEnd.time)
  }
  restoreRecords(newUserId)
  restoreDrafts(newUserId)
}

/** Ends the login because the user wants it. Nothing is kept for a return, and the next user has no promoter yet. */
export function endLogin(reason: 'logout' | 'deleted') {
  endSession(reason)
  clearPromoter(Date.now())
}

/** Moves all drafts into one record, where no page finds them. */
function hideDrafts(owner: number) {
  const keys = storage.draftKeys()
  const drafts = Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
  keys.forEach(storage.remove)
  if (keys.length) storage.set(OTHER_USERS_DRAFTS_KEY + owner, drafts)
}

function restoreDrafts(owner?: number) {
  const drafts = storage.get<Record<string, unknown>>(OTHER_USERS_DRAFTS_KEY + owner) ?? {}
  storage.remove(OTHER_USERS_DRAFTS_KEY + owner)
  for (const [key, draft] of Object.entries(drafts)) storage.setDraft(key, draft)
}

/**
 * Restores the records that the last login left behind, if they belong to `owner`: the pages that are still open need them.
 * Newer records stay as they are.
 */
function restoreRecords(owner?: number, excludedKeys: string[] = []) {
  const previousUser = storage.get<PreviousUserRecords>(PREVIOUS_USER_KEY)
  storage.remove(PREVIOUS_USER_KEY)
  if (!previousUser || previousUser.owner !== owner) return
  const skippedKeys = [...storage.keys(), ...excludedKeys]
  for (const [key, record] of Object.entries(previousUser.records)) {
    if (!skippedKeys.includes(key)) storage.set(key, record)
  }
}

/**
 * Gives the drafts of one account to another. If both have a draft for the same form, the moved one is newer and is shown. It
 * keeps the content of the other as `other`, so that the page can offer it.
 */
function mergeDrafts(fromUserId: number, toUserId?: number) {
  const allKeys = storage.draftKeys()
  const oldPrefix = draftKeyPrefix(fromUserId)
  for (const oldKey of allKeys.filter((key) => key.startsWith(oldPrefix))) {
    const newKey = draftKeyPrefix(toUserId) + oldKey.slice(oldPrefix.length)
    const draft = storage.get<object>(oldKey)
    const otherContent = allKeys.includes(newKey) ? storage.get<{ value: unknown }>(newKey)?.value : undefined
    storage.setDraft(newKey, otherContent === undefined ? draft : { ...draft, other: otherContent })
    storage.remove(oldKey)
  }
}
