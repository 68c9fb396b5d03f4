import { closeCovered } from '@/navigation'
import { storage } from '@/platform/storage'
import { loginEnd } from '@/store/lastMember'
import { DRAFT_OWNER, DRAFTS_ASIDE, endSession, LEFT_BEHIND, userId, type LeftBehind } from '@/store/session'
import { forgetPromoter } from './promotion'

/** A family shares a phone. What a login that the server ended has left behind is for that member's return alone. */

function putDraftsAside(owner: number) {
  const keys = storage.draftKeys()
  const drafts = Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
  keys.forEach(storage.remove)
  if (keys.length) storage.set(DRAFTS_ASIDE + owner, drafts)
}

function bringDraftsBack(owner?: number) {
  const drafts = storage.get<Record<string, unknown>>(DRAFTS_ASIDE + owner) ?? {}
  storage.remove(DRAFTS_ASIDE + owner)
  for (const [key, draft] of Object.entries(drafts)) storage.setDraft(key, draft)
}

/** The pages under the login go on where they were: the class that is being studied, the order that is being placed. */
function bringRecordsBack(member?: number) {
  const left = storage.get<LeftBehind>(LEFT_BEHIND)
  storage.remove(LEFT_BEHIND)
  if (!left || left.owner !== member) return
  const present = storage.keys()
  for (const [key, record] of Object.entries(left.records)) if (!present.includes(key)) storage.set(key, record)
}

/** Before the new login counts: a page that saves its text as it closes must not save it to the next member's account. */
export function makeWayFor(member?: number) {
  // The login page can be reached with a login still stored, as after a withdrawn deregistration.
  if (userId() !== undefined && userId() !== member) endSession('refused')

  const last = storage.get<number>(DRAFT_OWNER)
  storage.remove(DRAFT_OWNER)
  if (last !== undefined && last !== member) {
    closeCovered(loginEnd.pages)
    putDraftsAside(last)
    forgetPromoter(loginEnd.time)
  }
  bringRecordsBack(member)
  bringDraftsBack(member)
}
